/*
 * Supplies the help for creating and editing challenges. The field explanations are written once
 * and then entered under two names each, one for the wizard and one for the editor. Panels that
 * belong to a single screen are added as they are, and the merged object is what `index.ts`
 * collects.
 */
import { brief, type Help } from './sample'

/** The wizard and the editor explain their fields alike. */
const fields: Help = {
  prize: brief('Prize', 'What can be won?', 'Whatever you describe here. You hand it over yourself.'),
  startdategeneral: brief('Start Date', 'What moves with the start?', 'Every part of the challenge, each keeping its length.'),
  enddategeneral: brief(
    'End Date',
    'Which is the last day?',
    'A day without a time counts whole. A challenge that ends at midnight has the day before as its last.',
  ),
  pointsandactivities: brief('Points & Activities', 'How are points earned?', 'Each part has its own activities, and points for each.'),
  planstartandenddates: brief('Start & End Dates', 'Does a part need an end?', 'No. Without one it goes on until you give it one.'),
  invitationdate: brief('Invitation Date', 'Who sees the challenge before it?', 'Only its creator and your administrators.'),
  joingraceperiod: brief('Join Grace Period', 'Can people join late?', 'Yes, for as long after the start as you allow here.'),
  aftergraceperiod: brief('Grace Period', 'When are the results final?', 'Once this time for late reports has passed after the end.'),
  whoisinvited: brief('Who is Invited', 'Can I take an invitation back?', 'Yes, as long as that person has not joined.'),
  howareteamscreated: brief('Teams', 'Who makes the teams?', 'The participants, chance, or you. Drawn teams need a size.'),
  permissionsforteamcaptains: brief('Team Captains', 'Who is captain?', 'Whoever has been in a team the longest.'),
  maxteamsize: brief('Max Team Size', 'Must I set one?', 'Only for teams that are created randomly.'),
}

/**
 * The inner `map` turns each field into two name and panel pairs, `flatMap` puts them in one flat
 * list, and `fromEntries` makes an object of it. `prize` thus becomes `challenge-create-prize` and
 * `challenge-edit-prize`, both pointing at the same panel object, so a changed text shows in both
 * places. The keys below come after the spread and would win over a generated one of the same
 * name. `challenge-create` does not clash, since generated names carry a field after the place.
 */
export const help: Help = {
  ...Object.fromEntries(
    Object.entries(fields).flatMap(([key, panel]) => ['create', 'edit'].map((place) => [`challenge-${place}-${key}`, panel])),
  ),
  'challenge-create': brief('New Challenge', 'When do people hear of it?', 'On the invitation date. Nothing is stored until you launch.'),
  'challenge-filters-internal': brief('Filters', 'What do filters do?', 'Of those invited, only the ticked groups and members can join.'),
  'challenge-triggers-internal': brief('Triggers', 'What does a new row need?', 'The ObjectName and ObjectID of what it hangs on.'),
  'challenge-contents-internal': brief('Contents', 'Where do these texts show?', 'In the messages at the end of a challenge or a part.'),
}
