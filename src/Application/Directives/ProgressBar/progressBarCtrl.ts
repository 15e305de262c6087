/*
 * Computes how a progress bar is drawn, as shares from 0 to 1 of its range, with an optional
 * second stretch after the first. `progressBarCtrl` draws once at the start and again when a
 * watched prop changes, replacing the whole object, as a shallow ref needs.
 */
import { shallowRef, watch } from 'vue'

type Figure = number | string | null

export interface ProgressBarProps {
  value?: Figure
  formattedValue?: string
  minValue?: Figure
  formattedMinValue?: string
  maxValue?: Figure
  formattedMaxValue?: string
  color?: string
  height?: string
  secondaryValue?: Figure
  secondaryFormattedValue?: string
  secondaryColor?: string
}

/**
 * Missing, empty or unreadable figures become 0, and a unit behind the number is ignored: '12px'
 * gives 12.
 */
const numberOf = (figure: Figure | undefined) => parseFloat(String(figure)) || 0

/** The bar as it is drawn: a new colour or height alone draws it no other way. */
export function progressBarCtrl(props: ProgressBarProps) {
  const bar = shallowRef(draw(props))
  const redrawFor = () => [
    props.value,
    props.formattedValue,
    props.minValue,
    props.maxValue,
    props.formattedMaxValue,
    props.secondaryValue,
    props.secondaryFormattedValue,
    props.secondaryColor,
  ]
  watch(redrawFor, () => (bar.value = draw(props)))
  return bar
}

function draw(props: ProgressBarProps) {
  const { formattedValue: label, color, height, secondaryFormattedValue, secondaryColor } = props
  const [value, min, max, second] = [props.value, props.minValue, props.maxValue, props.secondaryValue].map(numberOf) as [
    number,
    number,
    number,
    number,
  ]
  // With a range of 10 to 50, a value of 30 gives 20 / 40 = 0.5. Values outside the range stop at
  // 0 or 1, and a range without width gives 0 instead of a division by zero.
  const shareOf = (amount: number) => (max > min ? Math.min(1, Math.max(0, (amount - min) / (max - min))) : 0)
  const end = shareOf(value)
  // Measured as a difference so that both stretches fit the bar: with 80 and 40 of 100, the first
  // takes 0.8 and the second the 0.2 that is left.
  const locked = second ? { share: shareOf(value + second) - end, color: secondaryColor, label: secondaryFormattedValue } : undefined
  return { value, min, max, share: end, label, color, height: `${numberOf(height) || 20}px`, locked }
}
