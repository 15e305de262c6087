/** The bare look that the app's small charts share. */
const plain = {
  title: { text: '' },
  tooltip: { show: false },
  toolbox: { show: false },
  legend: { show: false },
}

export function getConfigByChartType(kind: string) {
  if (kind !== 'timeline') return { ...plain, yAxis: { name: '' } }
  return {
    ...plain,
    chart: { type: 'timeline', height: 200 },
    textStyle: { fontFamily: 'Open Sans' },
    xAxis: { show: false },
    yAxis: { show: false },
  }
}
