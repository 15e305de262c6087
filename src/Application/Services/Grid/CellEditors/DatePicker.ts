/*
 * Couples a text input with a calendar that is rendered into a popover. Opening draws the calendar
 * from the input's text; picking writes the date back and sends an input event, so that an editor
 * around it knows that something was entered. The text in the input is the only record of the
 * choice, and whether the calendar is open is read from the panel's children. Typed text is turned
 * into the column's format when value is read.
 */
import { QDate } from 'quasar'
import { h, render, type AppContext } from 'vue'
import { typedDate, typedYearFirst } from '#app/Utility/typedDate'
import { dayjs, serverDay } from '#framework/dates'
import { element } from '../elements'

export interface DatePickerOptions {
  /** As in "mm/dd/yyyy". */
  dateFormat: string
  startView: 'month' | 'year' | 'decade'
  multidate?: boolean
  noFuture?: boolean
  noPast?: boolean
  context: AppContext
  /** A single date was picked and the calendar has closed. */
  onPicked?: () => void
}

const views = { month: 'Calendar', year: 'Months', decade: 'Years' } as const

/** A text input with a calendar below it while it has the focus. */
export class DatePicker {
  readonly input = element('input', { type: 'text', className: 'grid-editor' })
  private readonly panel = element('div', { className: 'grid-panel', popover: 'manual' })
  readonly gui = element('div', { className: 'grid-editor-with-panel' }, this.input, this.panel)

  private readonly given: string

  constructor(
    value: unknown,
    private readonly options: DatePickerOptions,
  ) {
    this.given = this.input.value = String(value ?? '')
    this.input.onfocus = () => this.open()
    // A click opens it again when the input still has the focus after a pick.
    this.input.onclick = () => this.open()
    this.input.onchange = () => (this.input.value = this.value)
    this.gui.onkeydown = (event) => this.onKey(event)
    // Moving the focus from the input into the calendar keeps it open; when the focus goes
    // elsewhere, or nowhere, it closes.
    this.gui.addEventListener('focusout', ({ relatedTarget }) => void (this.gui.contains(relatedTarget as Node | null) || this.close()))
  }

  /** Enter ends the editing before the input has changed. A stored moment that nobody has touched keeps its time. */
  get value() {
    const { value } = this.input
    return value === this.given ? value : this.asWritten(value)
  }

  destroy() {
    this.close()
  }

  private get isOpen() {
    return this.panel.childElementCount > 0
  }

  private open() {
    if (this.isOpen) return
    // The panel is filled and shown before it is measured, since a hidden one has no height. With
    // the input from 676 to 700, a panel of 300 and a window of 900, it goes above, at 376.
    this.draw()
    this.panel.showPopover()
    const { left, bottom, top } = this.input.getBoundingClientRect()
    const fitsBelow = bottom + this.panel.offsetHeight < window.innerHeight
    this.panel.style.left = `${Math.max(0, Math.min(left, window.innerWidth - this.panel.offsetWidth))}px`
    this.panel.style.top = `${fitsBelow ? bottom : Math.max(0, top - this.panel.offsetHeight)}px`
  }

  private close() {
    if (!this.isOpen) return
    render(null, this.panel)
    this.panel.hidePopover()
  }

  private draw() {
    const { dateFormat, startView, multidate, noFuture, noPast, context } = this.options
    const mask = dateFormat.toUpperCase()
    // Half-typed text is no date in this format and marks nothing in the calendar.
    const dates = this.input.value.split(', ').filter((text) => dayjs(text, mask, true).isValid())
    const today = serverDay().replaceAll('-', '/')
    const calendar = h(QDate, {
      modelValue: multidate ? dates : (dates[0] ?? null),
      mask,
      multiple: multidate,
      minimal: true,
      defaultView: views[startView],
      // QDate gives days as YYYY/MM/DD, so comparing the texts compares the dates; today itself is
      // allowed by both limits.
      options: (date: string) => !(noFuture && date > today) && !(noPast && date < today),
      'onUpdate:modelValue': (picked: string | string[] | null) => this.pick(picked),
    })
    calendar.appContext = context
    render(calendar, this.panel)
  }

  private pick(picked: string | string[] | null) {
    // Null, which comes when the picked day is taken back, empties the input.
    this.input.value = [picked ?? []].flat().join(', ')
    this.input.dispatchEvent(new Event('input', { bubbles: true }))
    if (this.options.multidate) return this.draw()
    // The focus moves while the calendar is still open, because focusing the input after closing
    // would open it again.
    this.input.focus()
    this.close()
    this.options.onPicked?.()
  }

  private onKey(event: KeyboardEvent) {
    const inCalendar = this.panel.contains(event.target as Node)
    if (event.key === 'Escape' && this.isOpen) {
      this.input.focus()
      this.close()
    } else if (event.key === 'ArrowDown' && !inCalendar) {
      this.open()
      this.panel.querySelector<HTMLElement>('button, [tabindex="0"]')?.focus()
    } else if (!inCalendar) return
    // The grid would take the key for its own: Escape ends the editing, arrows change the cell.
    event.stopPropagation()
  }

  /** What somebody typed, as the column writes it. */
  private asWritten(text: string) {
    const mask = this.options.dateFormat.toUpperCase()
    const read = mask.startsWith('YYYY') ? typedYearFirst : typedDate
    return read(text)?.format(mask) ?? text
  }
}
