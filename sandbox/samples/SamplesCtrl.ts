import { reactive } from 'vue'
import { service } from '#framework/modules'
import { root } from '#framework/root'
import { audienceTable, competitors, editors, eventsTable, filesTable, leaderboard, linksTable, peopleTable, wishes } from './tables'
import { biometrics, calendarOptions, eventSources } from './widgets'

export default function SamplesCtrl() {
  const screen = reactive({
    signedIn: false,
    /** Where the member picker's messages go. */
    ShowAlert: (message: string) => service('UI').ShowAlert(message),
    value: 60,
    eventSources,
    calendarOptions,
    biometrics,
    EventsGrid: eventsTable(),
    LinksGrid: linksTable(),
    PagedLinksGrid: linksTable(3),
    PeopleGrid: peopleTable(),
    FilesGrid: filesTable(),
    AudienceGrid: audienceTable(),
    LeaderboardGrid: leaderboard(),
    loadTeams: () => screen.LeaderboardGrid.setRows(competitors()),
    WishesGrid: wishes(),
    EditorsGrid: editors(),
  })
  void signIn().then(() => (screen.signedIn = true))
  return screen
}

/** The tables belong to the staff. */
async function signIn() {
  const { Request } = service('UnifyAPI')
  const person = await Request('Auth\\AuthIdentify', { emailorid: 'staff@example.com' })
  await Request('Auth\\AuthLogin', { employeeIDLong: person?.payload?.Individual?.EmployeeIDLong, password: 'kestrova' })
  root.RootData = (await Request('Menu', { key: 'kestrova' }))?.payload
  root.ShowKestrovaAdminTools = true
}
