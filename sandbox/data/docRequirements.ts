/*
 * Holds the questions that can be put about an uploaded document and turns short sample lists into
 * the requirements that a plan entry carries. `samples` names questions by ID with a sentence and
 * refused options; `requirementsOf` joins each to its record and derives IDs from the entry. The
 * defaults are built that way and can then be replaced or removed through
 * `saveDefaultRequirements`. On the way out, `enforcedOf` puts the start date on copies, so the
 * requirements passed in stay unchanged, and `askedOf` then drops the tax question.
 */
import type { DocInputType, DocRequirement, IPATDocRequirement } from '#contract/DocRequirements'
import { remembered } from '../server/state'
import { records } from '../tables/records'

/**
 * `more` is spread last, so a question can override each default: question 3 has 'Price' as its
 * ReviewQuestion, while question 8 shows reviewers the member's wording. SortOrder repeats the ID,
 * so numbering also sets the order.
 */
const defined = (
  DocRequirementID: number,
  Requirement: string,
  InputType: DocInputType,
  Question: string,
  more: Partial<DocRequirement>,
): DocRequirement => ({
  DocRequirementID,
  Requirement,
  SortOrder: DocRequirementID,
  InputType,
  Question,
  ReviewQuestion: Question,
  ValidationMessage: 'Please answer the question.',
  ...more,
})

/** What plans may ask of a document. */
export const docRequirements = records('DocRequirementID', () => [
  defined(1, 'Name', 'boolean', 'Does the document show <strong>your name</strong>?', {
    FormattedRequirement: 'It shows <strong>your name</strong>',
    ReviewQuestion: 'Does it show the member’s name?',
    ValidationMessage: 'We can only accept documents that show your name.',
  }),
  defined(2, 'Date', 'date', 'Which date does the document show?', {
    FormattedRequirement: 'It shows the <strong>date</strong>',
    IsActivityDate: true,
    HelpPanelID: 'docrequirement-date',
    ValidationMessage: 'Please enter a date on which you were in the program.',
  }),
  defined(3, 'Price', 'double', 'How much did you pay?', {
    FormattedRequirement: 'It shows the <strong>price</strong> that you paid',
    ReviewQuestion: 'Price',
    IsActivityValue: true,
    LineItem: true,
    ValidationMessage: 'Please enter the price.',
  }),
  defined(4, 'Category', 'option', 'What did you buy?', {
    FormattedRequirement: 'It is for an approved category:',
    ReviewQuestion: 'Category',
    HelpPanelID: 'docrequirement-categories',
    LineItem: true,
    ValidationMessage: 'Your plan does not cover this category.',
    DocRequirementOptions: [{ Option: 'Running shoes' }, { Option: 'Walking shoes' }, { Option: 'Casual shoes' }],
  }),
  defined(5, 'Length', 'option', 'For how long does your pass run?', {
    FormattedRequirement: 'It is for one of these passes:',
    ReviewQuestion: 'For how long does the pass run?',
    IsActivityDuration: true,
    ValidationMessage: 'Your plan does not cover this pass.',
    DocRequirementOptions: [
      { Option: 'One day' },
      { Option: 'Two weeks', Timespan: 'week', TimespanAmount: 2 },
      { Option: 'Three months', Timespan: 'month', TimespanAmount: 3 },
    ],
  }),
  defined(6, 'Classes', 'integer', 'How many classes does it include?', {
    FormattedRequirement: 'It shows the <strong>number of classes</strong>',
    ValidationMessage: 'Please enter the number of classes.',
  }),
  defined(7, 'Days attended', 'dates', 'On which days did you attend?', {
    FormattedRequirement: 'It shows the <strong>days</strong> on which you attended',
    ReviewQuestion: 'On which days did the member attend?',
    ValidationMessage: 'Please enter each day on which you attended.',
  }),
  defined(8, 'Teacher', 'text', 'Who taught the class?', {
    FormattedRequirement: 'It names the <strong>teacher</strong>',
    ValidationMessage: 'Please enter the name of your teacher.',
  }),
  defined(9, 'Studio', 'activityGroupID', 'Which studio sold the pass?', {
    FormattedRequirement: 'It names the <strong>studio</strong>',
    ValidationMessage: 'Please enter the name of the studio.',
  }),
  defined(10, 'Taxes', 'double', 'What do taxes, shipping, handling and discounts come to?', {
    IsTax: true,
    WorkerHelpPanelID: 'docrequirement-taxes-internal',
  }),
])

/** Reviewers answer all that an entry requires. An activity counts from the day on which they became eligible. */
export const enforcedOf = (requirements: IPATDocRequirement[], StartDate: string | undefined) =>
  requirements.map((each) =>
    each.DocRequirement.IsActivityDate ? { ...each, DocRequirement: { ...each.DocRequirement, StartDate } } : each,
  )

/** Members aren't asked for the taxes. */
export const askedOf = (requirements: IPATDocRequirement[] = [], StartDate: string | undefined) =>
  enforcedOf(requirements, StartDate).filter((each) => !each.DocRequirement.IsTax)

/**
 * These numbers must equal the IDs given to `defined` above, since nothing else ties the two
 * together. A mismatch would attach a sentence to another question.
 */
export const asked = { name: 1, date: 2, price: 3, category: 4, length: 5, classes: 6, attended: 7, teacher: 8, studio: 9, taxes: 10 }
const { name, date, price, category, length, classes, attended, teacher, studio } = asked

/** A requirement, its sentence and, of a choice, the options that don't qualify. */
type Asked = [DocRequirementID: number, sentence: string, refused?: string[]]

/** By ActivityTypeID: a physical, running shoes, and a class pass, which asks a question of each input type. */
const samples: Record<number, Asked[]> = {
  8: [
    [name, 'It shows <strong>your name</strong>'],
    [date, 'It shows the <strong>date</strong> of your visit'],
  ],
  9: [
    [date, 'It shows the <strong>date</strong> of the purchase'],
    [price, 'It shows the <strong>price</strong> that you paid'],
    [category, 'It is for an approved category:', ['Casual shoes']],
  ],
  14: [
    [name, 'It shows <strong>your name</strong>'],
    [length, 'It is for one of these passes:', ['One day']],
    [date, 'It shows the <strong>date</strong> of the purchase'],
    [price, 'It shows the <strong>price</strong> that you paid'],
    [classes, ''],
    [attended, ''],
    [teacher, ''],
    [studio, 'It names the <strong>studio</strong>'],
  ],
}

/**
 * Keeps the order of the list. A tuple without a third element refuses nothing, which leaves all
 * the options of a choice available.
 */
export const requirementsOf = (PlanActivityTypeID: number, list: Asked[]): IPATDocRequirement[] =>
  list.map(([DocRequirementID, FormattedRequirement, refused = []]) => {
    // The entry's number moves up two digits to make room for the question, and again for the
    // option's position. Question 4 of entry 9009 becomes 900904 and its three options 90090400 to
    // 90090402. IDs stay distinct only while question numbers and positions are below 100. The
    // envelope samples repeat this arithmetic, so both must change together.
    const IPATDocRequirementID = PlanActivityTypeID * 100 + DocRequirementID
    // The table must know the ID: without a record, reading its options below would throw.
    const DocRequirement = docRequirements.find(DocRequirementID)!
    // Options are refused by their exact text. With 'Casual shoes' refused, positions 0 and 1 of
    // question 4 are available and position 2 isn't. A question without options gets an empty
    // list.
    return {
      IPATDocRequirementID,
      PlanActivityTypeID,
      DocRequirementID,
      DocRequirement,
      FormattedRequirement,
      IPATDocRequirementOptions: (DocRequirement.DocRequirementOptions ?? []).map((DocRequirementOption, index) => ({
        IPATDocRequirementOptionID: IPATDocRequirementID * 100 + index,
        IPATDocRequirementID,
        Available: !refused.includes(DocRequirementOption.Option),
        DocRequirementOption,
      })),
    }
  })

/** What a sample entry of this activity type asks. */
export const sampleRequirements = (ActivityTypeID: number, PlanActivityTypeID: number) =>
  requirementsOf(PlanActivityTypeID, samples[ActivityTypeID]!)

/** Defaults stand under an entry that belongs to no plan. */
const defaultEntry = (ActivityTypeID: number) => 9000 + ActivityTypeID

/** What an activity type brings to a plan, by ActivityTypeID. */
export const defaultDocRequirements = remembered(
  () =>
    new Map(
      Object.keys(samples)
        .map(Number)
        .map((typeID) => [typeID, sampleRequirements(typeID, defaultEntry(typeID))]),
    ),
)

/**
 * Reduces what was sent to the tuples that the samples use and rebuilds from them, so only the
 * question, the sentence and the refused options are taken over. The IDs are made anew for the
 * default entry, whichever entry the sent ones named.
 */
export function saveDefaultRequirements(ActivityTypeID: number, sent: IPATDocRequirement[]) {
  const list = sent.map(({ DocRequirementID, FormattedRequirement, IPATDocRequirementOptions = [] }): Asked => [
    DocRequirementID,
    FormattedRequirement ?? '',
    IPATDocRequirementOptions.filter((each) => !each.Available).map((each) => each.DocRequirementOption.Option),
  ])
  // An empty list removes the type from the map instead of storing an empty array, so a lookup
  // then finds nothing, as for a type without a sample.
  if (list.length) defaultDocRequirements.current.set(ActivityTypeID, requirementsOf(defaultEntry(ActivityTypeID), list))
  else defaultDocRequirements.current.delete(ActivityTypeID)
}
