/*
 * Draws a competitor or a team on a leaderboard: the place first, then the name. A group gets a
 * toggle button with its medal, a row inside a group its place in the team, and any other row its
 * own medal. The elements are built once in init; refresh then changes just the name and the
 * expanded state.
 */
import { roundEmojiEvents } from '@quasar/extras/material-icons-round'
import type { RowPlace } from '../Grid/types'
import { element, icon } from '../elements'

interface Competitor {
  Place?: number
  TeamPlace?: number
  PlaceInTeam?: number
  FullName?: string
}

interface Params {
  value: unknown
  data: Competitor
  place: RowPlace<Competitor>
}

const medals: Record<number, [color: string, label: string]> = {
  1: ['gold', 'gold medal'],
  2: ['silver', 'silver medal'],
  3: ['#cd7f32', 'bronze medal'],
}

function medal(place: number | undefined) {
  // A missing place looks up 0, which has no medal, and leaves the bold text empty; place 4 shows
  // as '4'.
  const [color, label] = medals[place ?? 0] ?? []
  return color ? icon(roundEmojiEvents, label, color) : element('b', { textContent: String(place ?? '') })
}

export default class LeaderboardRenderer {
  private place!: RowPlace<Competitor>
  private readonly text = document.createTextNode('')
  private toggle?: HTMLButtonElement
  private gui!: HTMLElement

  init(params: Params) {
    const { place, data, value } = params
    this.place = place
    this.gui = element('span', { className: 'grid-competitor' })
    this.gui.style.paddingLeft = `${place.level * 15}px`
    if (place.group) this.gui.append(this.teamToggle(String(value), place.leaves[0]?.TeamPlace))
    else if (place.parent) this.gui.append(element('b', { textContent: String(data.PlaceInTeam ?? '') }))
    else this.gui.append(medal(data.Place))
    this.gui.append(' ', element('span', { className: 'grid-name' }, this.text))
    // Comes after the toggle is made, or the button would start without aria-expanded.
    this.refresh(params)
  }

  getGui() {
    return this.gui
  }

  refresh({ value, data, place }: Params) {
    // A row inside a group shows the person's name, since the cell's value names the team only on
    // the group row.
    this.text.data = String((place.parent ? data.FullName : value) ?? '')
    this.toggle?.setAttribute('aria-expanded', String(place.expanded))
    // A board that was loaded again may have other places.
    return place === this.place
  }

  destroy() {
    this.toggle?.removeEventListener('click', this.openOrClose)
  }

  /** The arrow and the medal are one button. */
  private teamToggle(name: string, place: number | undefined) {
    this.toggle = element('button', { type: 'button', className: 'grid-toggle grid-team' }, medal(place))
    // The label replaces the button's content for screen readers, so it repeats the place: 'Red,
    // place 2'.
    this.toggle.ariaLabel = place ? `${name}, place ${place}` : name
    this.toggle.addEventListener('click', this.openOrClose)
    return this.toggle
  }

  /**
   * Reads the state at the click, so each click asks for the opposite of what holds then.
   */
  private readonly openOrClose = () => this.place.setExpanded(!this.place.expanded)
}
