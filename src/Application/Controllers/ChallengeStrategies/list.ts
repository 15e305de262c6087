/*
 * Describes the list of challenge strategies, each with its name and templates; rows open on the
 * `challenge_strategies.item` screen.
 */
import { workstationList } from '#app/Controllers/Workstation/list'
import { asKey } from '#app/Services/Grid/columnKinds'

export default workstationList({
  title: 'Challenge Strategies',
  help: 'challenge-strategies-internal',
  buttons: ['Refresh', 'Add New'],
  table: 'CRUD\\ChallengeStrategies',
  item: 'challenge_strategies.item',
  columns: [
    { field: 'ChallengeStrategyID', headerName: 'ID', ...asKey },
    { field: 'Name', minWidth: 200 },
    { field: 'Templates', minWidth: 400 },
  ],
})
