import { facility } from './facility'

export interface Files {
  /** Writes a file where the person finds it again, and opens it. Fails when it can't be written. */
  saveAndOpen(name: string, content: Blob, type: string): Promise<void>
}

const browser: Files = {
  async saveAndOpen(name, content, type) {
    const link = document.createElement('a')
    link.href = URL.createObjectURL(new Blob([content], { type }))
    link.download = name
    link.click()
    // The browser needs the address until it has begun to read.
    setTimeout(() => URL.revokeObjectURL(link.href), 60_000)
  },
}

export const files = facility(browser, () => import('./native/files'))
