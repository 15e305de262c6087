const controls = 'button, a, input, select, label, summary, dialog, [role], [tabindex]'

/** Grids and maps draw their insides anew between two taps, and take quick ones as they come. */
const wholes = '.ag-root-wrapper, [role=application]'

/**
 * The second tap of a double one never acts on what the first has put there: a click that the browser counts as a
 * repetition is dropped when it lands on another control than the click that began the series.
 */
export function guardDoubleTaps() {
  let first: Element | null = null
  window.addEventListener(
    'click',
    (click) => {
      // Keys and scripts click without a count; a label hands its click on to its field.
      if (!click.detail || !(click.target instanceof Element)) return
      const control = click.target.closest(wholes) ?? click.target.closest(controls)
      if (click.detail === 1) first = isFieldOf(first, control) ? first : control
      else if (control && control !== first && !isFieldOf(first, control)) {
        click.preventDefault()
        click.stopImmediatePropagation()
      }
    },
    true,
  )
}

const isFieldOf = (label: Element | null, field: Element | null) => label instanceof HTMLLabelElement && label.control === field
