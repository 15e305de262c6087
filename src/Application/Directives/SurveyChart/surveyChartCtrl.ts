/*
 * Turns a member's earlier answers to one question into a chart option and a table of the same
 * values. The question type picks one of three forms: a row of labelled points, a five-point scale
 * over time, or numbers over time. Within a form, one text function words the answers for both
 * chart and table, so the two agree. The two forms over time share their axis, line and tooltip,
 * and place answers by the start of their day.
 */
import type { EChartsOption, SeriesOption } from 'echarts'
import { figureOf, isSpecial } from '#contract/questions'
import type { PreviousAnswer } from '#contract/Surveys'
import { formatDate, startOfDay } from '#framework/dates'
import { root } from '#framework/root'
import { answerText, specialAnswers, specialLabel } from '../SurveyPage/choices'
import { labelText, tooltipText, type ChartConfig } from './chartConfig'

const dateOf = ({ SubmissionDateTime }: PreviousAnswer) => formatDate(SubmissionDateTime, 'MMM D, YYYY')
/**
 * Answers of one day share one place on the time axis, and the tooltip finds them again by this
 * exact number.
 */
const dayOf = ({ SubmissionDateTime }: PreviousAnswer) => startOfDay(SubmissionDateTime).valueOf()
const tableOf = (answers: PreviousAnswer[], text: (answer: PreviousAnswer) => string) => ({
  headers: ['Date', 'Answer'],
  rows: answers.map((each) => [dateOf(each), text(each)]),
})

/** A member's answers to one question over time; nothing for a type that has no chart. */
export function generateChartConfig(answers: PreviousAnswer[], type: string, subtype?: string): ChartConfig | undefined {
  // A type that is not handled here or below ends in a debug message and returns undefined, so
  // callers need to expect no chart.
  if (['yes_no', 'true_false', 'multiple_choice'].includes(type)) return timeline(answers, type)
  if (type === 'fivescale') return fiveScale(answers, subtype)
  if (type === 'minmax') return numbers(answers)
  console.debug(`no chart for this type: ${type}`)
}

/** The two special answers stand below the five points. */
export function formatFiveScale(value: number, subtype = '') {
  // Without texts for the subtype the points are plain digits.
  const texts = root.RootData?.Constants?.SurveyQuestion?.SubTypeOptions?.[subtype]
  const points = texts?.map((text, index) => `${index + 1} - ${text}`) ?? ['1', '2', '3', '4', '5']
  // The index is the height on the axis: 0 is "notsure", 1 "noresponse", and 2 to 6 are the points
  // 1 to 5. It has to match placeOf in fiveScale.
  return [specialLabel('notsure'), specialLabel('noresponse'), ...points][value] ?? String(value)
}

/** Points in a row, whose labels stand above and below it in turn. */
function timeline(answers: PreviousAnswer[], type: string): ChartConfig {
  // The type stored with an answer goes before the one passed in.
  const text = (each: PreviousAnswer) => answerText(each.Type ?? type, each.Answer)
  // Thin bars that lead from the row to the labels. Even indexes go up and odd ones down, each
  // label at its bar's outer end.
  const connectors: SeriesOption = {
    type: 'bar',
    silent: true,
    barWidth: 2,
    color: 'silver',
    label: {
      show: true,
      width: 124,
      height: 48,
      overflow: 'break',
      lineHeight: 16,
      color: '#1d2a20',
      rich: { date: { fontWeight: 'bold' } },
      // Answers are looked up by index, so the bars' data must keep the order of the answers. Only
      // the date is styled; the answer's text is escaped.
      formatter: ({ dataIndex }) => `{date|${dateOf(answers[dataIndex]!)}}\n${labelText(text(answers[dataIndex]!))}`,
    },
    data: answers.map((_, index) => ({ value: index % 2 ? -1 : 1, label: { position: index % 2 ? 'bottom' : 'top' } })),
  }
  // A category axis spaces the answers evenly, whatever time lies between them.
  const option: EChartsOption = {
    grid: { left: 32, right: 32, top: 56, bottom: 56 },
    xAxis: { show: false, type: 'category', data: answers.map(dateOf) },
    yAxis: { show: false, min: -1, max: 1 },
    series: [connectors, { type: 'line', silent: true, symbol: 'circle', symbolSize: 12, z: 3, data: answers.map(() => 0) }],
  }
  // The 64 is the grid's left and right margin. Labels on the same side are two steps, 136 pixels,
  // apart and 124 wide, so they don't touch. Five answers need 404 pixels.
  return { option, table: tableOf(answers, text), height: 200, minWidth: 64 + answers.length * 68 }
}

function fiveScale(answers: PreviousAnswer[], subtype?: string): ChartConfig {
  // "notsure" gives 0, "noresponse" 1, and an answer of "3" gives 4, which formatFiveScale words
  // as point 3 again.
  const placeOf = ({ Answer }: PreviousAnswer) => (isSpecial(Answer) ? Number(Answer === 'noresponse') : parseInt(String(Answer)) + 1)
  const text = (each: PreviousAnswer) => formatFiveScale(placeOf(each), subtype)
  const option: EChartsOption = {
    ...overTime(answers, (each) => `${dateOf(each)}: ${text(each)}`),
    yAxis: { min: 0, max: 6, interval: 1, axisLabel: { formatter: (value: number) => formatFiveScale(value, subtype) } },
    series: [line(answers, placeOf)],
  }
  return { option, table: tableOf(answers, text), height: 240 }
}

function numbers(answers: PreviousAnswer[]): ChartConfig {
  const text = ({ Answer }: PreviousAnswer) => (isSpecial(Answer) ? specialLabel(Answer) : String(Answer))
  // A special answer gets its series when at least one of the answers allowed it, even if nobody
  // gave it.
  const specials = specialAnswers
    .filter(({ allowedBy }) => answers.some((each) => each[allowedBy]))
    .map(({ value, label }): SeriesOption => ({
      type: 'scatter',
      name: label,
      yAxisIndex: 1,
      symbol: value === 'notsure' ? 'diamond' : 'rect',
      data: answers.filter(({ Answer }) => Answer === value).map((each) => [dayOf(each), 0]),
    }))
  // The bounds come from the first answer; without answers or bounds they are undefined and
  // ECharts picks the range.
  const option: EChartsOption = {
    ...overTime(answers, text),
    // The hidden axis holds the special answers on the lower edge, wherever the numbers begin.
    yAxis: [
      { min: figureOf(answers[0]?.Min), max: figureOf(answers[0]?.Max), scale: true, axisLabel: { hideOverlap: true } },
      { show: false, min: 0, max: 1 },
    ],
    series: [line(answers, ({ Answer }) => figureOf(String(Answer)) ?? null), ...specials],
  }
  return { option, table: tableOf(answers, text), height: 240 }
}

/**
 * A null value leaves a gap in the line, as in numbers for an answer that has no figure. From 25
 * answers on the points are drawn smaller.
 */
const line = (answers: PreviousAnswer[], valueOf: (answer: PreviousAnswer) => number | null): SeriesOption => ({
  type: 'line',
  symbol: 'circle',
  symbolSize: answers.length > 24 ? 5 : 9,
  data: answers.map((each) => [dayOf(each), valueOf(each)]),
})

/** A tap anywhere tells of the nearest day, since points may stand closer than a finger is wide. */
const overTime = (answers: PreviousAnswer[], tell: (answer: PreviousAnswer) => string): EChartsOption => ({
  grid: { left: 8, right: 16, top: 12, bottom: 32 },
  xAxis: {
    type: 'time',
    minInterval: 86_400_000,
    splitNumber: 4,
    axisLabel: { hideOverlap: true, margin: 14, formatter: { year: '{yyyy}', month: '{MMM}', day: '{MMM} {d}' } },
  },
  tooltip: {
    trigger: 'axis',
    // The first point only tells the day. The text is then made from all answers of that day, so
    // several in one day are listed together, separated by commas.
    formatter(points) {
      const [day] = [points].flat()[0]!.value as number[]
      return tooltipText(
        answers
          .filter((each) => dayOf(each) === day)
          .map(tell)
          .join(', '),
      )
    },
  },
})
