/*
 * Describes the plan template list: its table, columns and buttons. The `item` value has to match
 * the screen name that `PlanTemplates` registers.
 */
import { workstationList } from '#app/Controllers/Workstation/list'
import { asKey } from '#app/Services/Grid/columnKinds'

export default workstationList({
  title: 'Plan Templates',
  help: 'plan-templates-internal',
  buttons: ['Refresh', 'Add New'],
  table: 'CRUD\\PlanTemplates',
  item: 'plan_templates.item',
  columns: [
    { field: 'PlanTemplateID', headerName: 'ID', ...asKey },
    { field: 'Name', minWidth: 200 },
    { field: 'Description', minWidth: 360 },
    { field: 'PlanID', headerName: 'Plan ID', ...asKey },
  ],
})
