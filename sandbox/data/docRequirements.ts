import type { DocInputType, DocRequirement, DocRequirementOption, IPATDocRequirement } from '#contract/DocRequirements'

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
export const docRequirements = {
  name: defined(1, 'Name', 'boolean', 'Does the document show <strong>your name</strong>?', {
    ValidationMessage: 'We can only accept documents that show your name.',
  }),
  date: defined(2, 'Date', 'date', 'Which date does the document show?', {
    IsActivityDate: true,
    HelpPanelID: 'docrequirement-date',
    ValidationMessage: 'Please enter a date on which you were in the program.',
  }),
  price: defined(3, 'Price', 'double', 'How much did you pay?', {
    IsActivityValue: true,
    LineItem: true,
    ValidationMessage: 'Please enter the price.',
  }),
  category: defined(4, 'Category', 'option', 'What did you buy?', {
    HelpPanelID: 'docrequirement-categories',
    LineItem: true,
    ValidationMessage: 'Your plan does not cover this category.',
  }),
  length: defined(5, 'Length', 'option', 'For how long does your pass run?', {
    IsActivityDuration: true,
    ValidationMessage: 'Your plan does not cover this pass.',
  }),
  classes: defined(6, 'Classes', 'integer', 'How many classes does it include?', {
    ValidationMessage: 'Please enter the number of classes.',
  }),
  attended: defined(7, 'Days attended', 'dates', 'On which days did you attend?', {
    ValidationMessage: 'Please enter each day on which you attended.',
  }),
  teacher: defined(8, 'Teacher', 'text', 'Who taught the class?', { ValidationMessage: 'Please enter the name of your teacher.' }),
  studio: defined(9, 'Studio', 'activityGroupID', 'Which studio sold the pass?', {
    ValidationMessage: 'Please enter the name of the studio.',
  }),
}

/** Members answer all that their entry requires, and an activity counts from the day on which they became eligible. */
export const askedOf = (requirements: IPATDocRequirement[] = [], StartDate: string | undefined) =>
  requirements.map((each) =>
    each.DocRequirement.IsActivityDate ? { ...each, DocRequirement: { ...each.DocRequirement, StartDate } } : each,
  )

/** What one entry asks: each requirement with its sentence and, of a choice, which options qualify. */
export const asking = (
  PlanActivityTypeID: number,
  ...asked: [requirement: DocRequirement, sentence: string, options?: (DocRequirementOption & { Available: boolean })[]][]
): IPATDocRequirement[] =>
  asked.map(([DocRequirement, FormattedRequirement, options = []]) => {
    const IPATDocRequirementID = PlanActivityTypeID * 100 + DocRequirement.DocRequirementID
    return {
      IPATDocRequirementID,
      PlanActivityTypeID,
      DocRequirementID: DocRequirement.DocRequirementID,
      DocRequirement,
      FormattedRequirement,
      IPATDocRequirementOptions: options.map(({ Available, ...DocRequirementOption }, index) => ({
        IPATDocRequirementOptionID: IPATDocRequirementID * 100 + index,
        IPATDocRequirementID,
        Available,
        DocRequirementOption,
      })),
    }
  })
