import { reactive } from 'vue'
import { service } from '#framework/modules'
import { audienceTable, eventsTable, filesTable, leaderboard, linksTable, peopleTable, wishes } from './tables'

export default function SamplesCtrl() {
  const screen = reactive({
    signedIn: false,
    /** Where the member picker's messages go. */
    ShowAlert: (message: string) => service('UI').ShowAlert(message),
    EventsGrid: eventsTable(),
    LinksGrid: linksTable(),
    PeopleGrid: peopleTable(),
    FilesGrid: filesTable(),
    AudienceGrid: audienceTable(),
    LeaderboardGrid: leaderboard(),
    WishesGrid: wishes(),
  })
  void signIn().then(() => (screen.signedIn = true))
  return screen
}

/** The tables belong to the staff. */
async function signIn() {
  const { Request } = service('UnifyAPI')
  const person = await Request('Auth\\AuthIdentify', { emailorid: 'staff@example.com' })
  await Request('Auth\\AuthLogin', { employeeIDLong: person?.payload?.Individual?.EmployeeIDLong, password: 'kestrova' })
}
