/** Faults on demand: tests and the simulator panel order them by POST to /sandbox/faults. */
export interface Fault {
  /** The endpoint, or "*" for any. */
  service: string
  /**
   * No answer; an answer that is lost after the work is done; a connection that is cut then, before the answer's first
   * byte, so that a browser may send the call again by itself; a late answer; an error status; a refusal; a null payload.
   */
  kind: 'dead' | 'lost' | 'cut' | 'slow' | 'status' | 'refuse' | 'null'
  /** How often; once if not given. */
  times?: number
  milliseconds?: number
  status?: number
  message?: string
}

let faults: Fault[] = []

export function orderFault(fault: Fault) {
  faults.push({ times: 1, ...fault })
}

export function clearFaults() {
  faults = []
}

export function takeFault(service: string): Fault | undefined {
  const fault = faults.find((each) => each.service === service || each.service === '*')
  if (fault && --fault.times! <= 0) faults = faults.filter((each) => each !== fault)
  return fault
}
