/*
 * Keeps the resources that each organisation shows its members, as a map from the organisation's
 * id to its list. Organisation 1 gets the varied samples, each laid over a set of defaults, and
 * the large organisation gets a single handbook. Both lists are made inside `remembered`, so their
 * default dates are worked out anew whenever the lists are made.
 */
import type { Resource } from '#contract/Resources'
import { moment } from '../tools/dates'
import { opaqueID } from '../tools/ids'
import { remembered } from '../server/state'
import { largeOrganization } from './organizations'

/**
 * Only a title and content are required. Whatever else a sample states wins over the defaults,
 * because it is spread last.
 */
type Sample = Partial<Resource> & Pick<Resource, 'Title' | 'ContentHTML'>

/**
 * Position matters here: it gives both the sort order and, unless a sample brings its own
 * `ResourceIDLong`, the id. A sample put in the middle therefore changes the ids of those after
 * it. The dates written in this list are worked out once, when the module loads.
 */
const samples: Sample[] = [
  {
    Title: 'Your wellness contacts',
    ContentHTML:
      '<p>Questions about the program? Write to <a href="mailto:wellness@brightwater.test">wellness@brightwater.test</a> or call <a href="tel:+15550100200">555 010 0200</a>.</p>',
  },
  {
    Title: 'Gym & pool passes',
    ContentHTML:
      '<p>Show your badge at the front desk:</p><ul><li>Riverside Gym, 6 a.m. to 10 p.m.</li><li>City Pool, weekdays from 7 a.m.</li></ul><p>Then <a href="/add-activity">report your visit</a>.</p>',
  },
  {
    Title: 'Five minutes for your back',
    ContentHTML:
      '<p>Stand up, reach for the ceiling, breathe out slowly. Repeat five times, twice a day. More ideas: <help-footer data="\'goals\'" helptext="setting yourself a goal"></help-footer>.</p>',
  },
  {
    Title: 'Tips sent in by <b>colleagues</b>',
    ContentHTML:
      '<p>“Take the stairs!”<img src="/content/icons/directions_run.svg" width="20" alt="" onload="document.title=\'broken\'"></p><svg><script>document.title="broken"</script></svg><p>“Drink more water, {{RootData.Individual.FirstName}}.”</p>',
  },
  { Title: 'Console only', ContentHTML: '<p>Shown in the web console.</p>', ShowInMobileApp: false },
  { Title: 'Next month’s menu', ContentHTML: '<p>Not out yet.</p>', StartDate: moment(20) },
  { Title: 'Last year’s menu', ContentHTML: '<p>No longer served.</p>', StartDate: moment(-300), EndDate: moment(-30) },
  { ResourceIDLong: 'standing-desks', Title: 'Standing desks', ContentHTML: '<p>Everybody in the offices may ask for one.</p>' },
]

/** By organisation. */
export const resourcesOf = remembered(
  () =>
    new Map<number, Resource[]>([
      [
        1,
        samples.map((sample, index) => ({
          ResourceIDLong: opaqueID('resource', index + 1),
          StartDate: moment(-60),
          EndDate: null,
          ShowInMobileApp: true,
          ShowInWebApp: true,
          SortOrder: index + 1,
          ...sample,
        })),
      ],
      [largeOrganization, [handbook()]],
    ]),
)

/**
 * A function declaration is hoisted, so the map above can call it although it stands further down.
 */
function handbook(): Resource {
  const text = { Title: 'Driver handbook', ContentHTML: '<p>Rest before you are tired.</p>' }
  return {
    ResourceIDLong: 'driver-handbook',
    ...text,
    StartDate: moment(-60),
    EndDate: null,
    ShowInMobileApp: true,
    ShowInWebApp: true,
    SortOrder: 1,
  }
}
