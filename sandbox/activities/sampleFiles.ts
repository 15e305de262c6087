/*
 * Registers, as soon as it is imported, a template for activity files and four sample files to try
 * the import with, one in order and three with faults. The rows are made by functions, so their
 * dates are relative to the day on which these run.
 */
import { addSampleFile, templateFile } from '../imports/downloads'
import { mostRows } from '../imports/reader'
import { addPages } from '../pages/index'
import { day } from '../tools/dates'
import { activityLayout } from './fileRows'

addPages({
  '/downloads/Kestrova-Activity-File-Template.xlsx': () => templateFile(Object.values(activityLayout.headings).map(([name]) => name!)),
})

const headers = ['Email', 'Activity Date', 'Minutes', 'Miles', 'Count']
/**
 * The cells must keep the order of the headers. Minutes may be anything, so that a word can stand
 * there.
 */
const row = (name: string, when = day(-1), minutes: unknown = 30) => [`${name}@example.com`, when, minutes, 2, 8]
const colleagues = () => ['ada.winter', 'ben.carver', 'carla.mendes'].map((name) => row(name))

addSampleFile('activities.csv', 'three activities, for admin@ to hand in', () => ({ headers, rows: colleagues() }))
// The first row is in order; the other four have one fault each.
addSampleFile('activities-faulty.csv', 'a stranger, a day that is none, a day to come, a word for a number', () => ({
  headers,
  rows: [
    row('ada.winter'),
    row('stranger'),
    row('ben.carver', '2/30/2026'),
    row('carla.mendes', day(9)),
    row('david.osei', day(-1), 'long'),
  ],
}))
addSampleFile('activities-unknown-column.csv', 'a column that is not imported', () => ({
  headers: [...headers, 'Mood'],
  rows: colleagues().map((cells) => [...cells, 'cheerful']),
}))
addSampleFile('activities-too-large.csv', 'more rows than can be read in time', () => ({
  headers,
  rows: Array(mostRows + 1).fill(row('ada.winter')),
}))
