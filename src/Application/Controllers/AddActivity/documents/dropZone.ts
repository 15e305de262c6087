import { shallowReactive } from 'vue'
import { root } from '#framework/root'
import type { ChosenDoc } from './capturePhoto'

export interface DropRules {
  /** As a file field takes it: "image/*,.pdf". */
  accept: string
  /** Why a file of another type is refused. */
  wrongType: string
  /** With 1, a new file takes the place of the one before. */
  most: number
  /** A further reason to refuse a file. */
  refuse?(file: File): string | undefined
}

export interface DroppedFile {
  key: symbol
  file: File
  refusal?: string
}

const mostBytes = 20_000_000
const tooLarge = 'Sorry, a file you attempted to add is too large (>20mb).'

export const isAcceptableDoc = ({ type }: File) => !!root.RootData?.Constants?.EmployeeDoc.AcceptableDocTypes.includes(type)

/** The files on a drop zone. One that is refused stays, with its reason, until it is removed. */
export function createDropZone(rules: DropRules) {
  const zone = shallowReactive({
    rules,
    files: [] as DroppedFile[],

    get taken(): ChosenDoc[] {
      return zone.files.filter((each) => !each.refusal).map(({ file }) => ({ filename: file.name, src: file }))
    },
    get hasRefused(): boolean {
      return zone.files.some((each) => each.refusal)
    },
    get sizeError(): string {
      return zone.files.some(({ file }) => file.size > mostBytes) ? tooLarge : ''
    },

    add(file: File) {
      const refusal = refusalOf(file)
      const before = rules.most > 1 ? zone.files : zone.files.filter((each) => refusal && !each.refusal)
      zone.files = [...before, { key: Symbol(), file, refusal }]
    },
    remove(dropped: DroppedFile) {
      zone.files = zone.files.filter((each) => each !== dropped)
    },
  })
  return zone

  function refusalOf(file: File): string | undefined {
    if (file.size > mostBytes) return 'This file is larger than 20 MB.'
    if (!fits(file, rules.accept)) return rules.wrongType
    if (!file.size) return 'This file is empty.'
    if (rules.most > 1 && zone.taken.length >= rules.most) return `You can add up to ${rules.most} files.`
    return rules.refuse?.(file)
  }
}

export type DropZone = ReturnType<typeof createDropZone>

const fits = ({ name, type }: File, accept: string) =>
  accept.split(',').some((kind) => (kind.startsWith('.') ? name.toLowerCase().endsWith(kind) : type.startsWith(kind.replace('*', ''))))
