import { inflateRawSync } from 'node:zlib'

const mostBytes = 20_000_000

/** Whether a workbook, which is an archive, unpacks to more than can be read in a moment. What it says of its own sizes may be wrong. */
export function unpacksTooLarge(data: Buffer) {
  let left = mostBytes
  try {
    const end = data.lastIndexOf('PK\x05\x06')
    let entry = data.readUInt32LE(end + 16)
    for (let count = data.readUInt16LE(end + 10); count > 0; count--) {
      const [packed, file] = [data.readUInt32LE(entry + 20), data.readUInt32LE(entry + 42)]
      const start = file + 30 + data.readUInt16LE(file + 26) + data.readUInt16LE(file + 28)
      const isPacked = data.readUInt16LE(entry + 10) > 0
      left -= isPacked ? inflateRawSync(data.subarray(start, start + packed), { maxOutputLength: left }).length : packed
      if (left <= 0) return true
      entry += 46 + data.readUInt16LE(entry + 28) + data.readUInt16LE(entry + 30) + data.readUInt16LE(entry + 32)
    }
  } catch (error) {
    // Any other is for the reader to tell.
    return (error as NodeJS.ErrnoException).code === 'ERR_BUFFER_TOO_LARGE'
  }
  return false
}
