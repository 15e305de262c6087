/*
 * Explains the pages on which shared content is written: challenge and plan templates, strategies,
 * health tags, recommendations, help texts, learning items and manual emails. List pages and
 * single items mostly have a panel each. The rules for writing criteria are kept in one constant,
 * because tags and recommendations use the same language, and both answers put their own example
 * in front of it.
 */
import { brief, type Help } from './sample'

/**
 * It is inserted into HTML answers, so the comparison signs are entities: a bare less-than sign
 * could be read as the start of a tag. It begins without a space, and the two templates that use
 * it put one before it. A change to the criteria language needs a change here and in both
 * examples.
 */
const criteria =
  'Compare references with numbers or texts in quotes, by =, !=, &lt;, &lt;=, &gt; or &gt;=. Join comparisons with "and", "or" and brackets, and add values with "+". Empty criteria hold for nobody.'

/**
 * The tag example reads as `question.104 = 1 and individual.Age >= 40` once shown: an answer of 1
 * at age 40 meets it, the same answer at 39 does not. Recommendations have an example of their
 * own, since a tag or a label may stand there without a comparison. The advice on writing help
 * matches the records that `index.ts` makes, which fill either question and answer or the
 * presentation. It describes the form of a variable in words, so that no actual placeholder stands
 * in the answer.
 */
export const help: Help = {
  'challenge-templates-internal': brief(
    'Challenge Templates',
    'Who sees a template?',
    'Whoever may launch a challenge finds it in the wizard, until it is marked as deleted.',
  ),
  'challenge-template-item-internal': brief(
    'Challenge Template',
    'What does a launch copy?',
    'The plans and rules of the challenge whose ID stands here. Without an ID it starts from nothing.',
  ),
  'challenge-strategies-internal': brief(
    'Challenge Strategies',
    'What is a strategy?',
    'A series of templates. It is attached to an organization on its Challenges product page.',
  ),
  'challenge-strategy-item-internal': brief(
    'Challenge Strategy',
    'Why can a template not be chosen?',
    'It is in the strategy already, or it has no challenge to copy.',
  ),
  'plan-templates-internal': brief('Plan Templates', 'Where are they offered?', 'Under "Copy from", wherever a plan is still empty.'),
  'plan-template-item-internal': brief(
    'Plan Template',
    'Does a change reach the plans that were filled from it?',
    'No. Each of them is a copy of its own.',
  ),
  'health-tags-internal': brief(
    'Health Tags',
    'Where do tags show?',
    'In My Health, if they have a friendly name and a pillar. Recommendations can refer to any tag.',
  ),
  'health-tag-item-internal': brief(
    'Health Tag',
    'How are criteria written?',
    `As in <code>question.104 = 1 and individual.Age &gt;= 40</code>. ${criteria}`,
  ),
  'recommendations-internal': brief(
    'Recommendations',
    'Who gets a recommendation?',
    'Each member for whom its criteria hold, on the dashboard and in My Health.',
  ),
  'workstation-recommendation-item': brief(
    'Recommendation',
    'How are criteria written?',
    `A tag or a label holds by itself, as in <code>tag.1 or label.13</code>. ${criteria}`,
  ),
  'help-content-internal': brief(
    'Help Content',
    'How do I find the text that I have seen?',
    'With the staff tools on, each question shows its HelpContentID. Search for that, or for the panel.',
  ),
  'edit-help-item-internal': brief(
    'Writing Help',
    'A question, or a slide?',
    'Fill question and answer, or the presentation alone. A permitted variable stands in double square brackets, its object and its name joined by a point.',
  ),
  'refresh-help-item-preview-internal': brief(
    'Preview',
    'Whose values does it show?',
    'Those of whom you act as. A changed text can be saved once you have seen its preview.',
  ),
  'learn-content-internal': brief('Learn Content', 'When do members see an item?', 'As soon as it is saved, under each of its topics.'),
  'workstation-learn-item': brief(
    'Library Item',
    'What happens when I change the type?',
    'The item keeps all its values, but members get only those of its present type.',
  ),
  'manual-email-internal': brief(
    'Manual Email',
    'When does a mail leave?',
    'Each send leaves at its own time, by the clocks of Chicago. One whose time is past leaves at once.',
  ),
  'manual-email-item-internal': brief(
    'Writing a Mail',
    'Which markup can I use?',
    'HTML, the variables of the help texts, and Inky elements such as container, row, columns, button, spacer and callout.',
  ),
  'refresh-manual-email-preview-internal': brief(
    'Preview',
    'Whose values does it show?',
    'Those of whom you act as. Each recipient gets their own.',
  ),
}
