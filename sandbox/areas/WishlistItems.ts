/*
 * Gives staff the table and the editor of wishlist requests, and the steps that answer, merge or
 * delete one. Those steps run through `change`, which checks the caller and finds the request, so
 * a step deals with its own rules alone. Merging and deleting share `remove`, which first finds a
 * new place for the proposals attached to the request. The editor can also turn a proposal into a
 * request, and links the two after the save.
 */
import { isWholeRequest } from '#contract/WishlistEditing'
import { constants } from '../data/constants'
import { surveyIDLong } from '../data/surveys'
import { submissionByLongID } from '../data/surveySubmissions'
import { wishlistItems, wishlistProposals, wishlistTypes, type StoredRequest } from '../data/wishlist'
import { ok, refuse, type Answered, type Answers, type Call } from '../server/answers'
import { isStaff } from '../server/who'
import { answersInWords } from '../surveys/inWords'
import { noAccess, table } from '../tables/table'
import { mentions } from '../tools/mentions'
import { attach, proposalsOf, withdrawn } from '../wishlist/proposals'
import { editor, gone } from '../workstation/editor'

const typeOf = ({ WishlistTypeID }: StoredRequest) => wishlistTypes.find(WishlistTypeID)

/** The step changes the request, or says why not. */
function change(id: unknown, call: Call, step: (request: StoredRequest) => string | void): Answered<undefined> {
  const request = wishlistItems.find(id)
  // The rank is checked before the request, so others get the same refusal whether or not the ID
  // exists, and the step does not run for them.
  const complaint = !isStaff(call) ? noAccess : request ? step(request) : gone
  return complaint ? refuse(complaint) : ok()
}

/**
 * A merge passes the target as heir, and the proposals move there. A deletion passes none, and
 * they are attached to null, which sets them waiting again.
 */
function remove(request: StoredRequest, heir?: StoredRequest) {
  // Done before the request is removed, so that no proposal is left with an ID that leads nowhere.
  for (const proposal of proposalsOf(request)) attach(proposal, heir?.WishlistItemID ?? null)
  wishlistItems.remove(request)
}

export const answers: Answers = {
  ...table('CRUD\\WishlistItems', {
    rows: () =>
      wishlistItems.current.map((request) => {
        // The type is taken for granted here. `complaint` below holds to that by refusing a save
        // whose type does not exist.
        const { WishlistItemID, Title, Status, votes } = request
        return { WishlistItemID, Title, Status, Type: typeOf(request)!.Type, Votes: votes.size, Proposals: proposalsOf(request).length }
      }),
    columns: { WishlistItemID: 'key', Title: 'text', Type: 'text', Status: 'text', Votes: 'number', Proposals: 'number' },
    mayRead: isStaff,
  }),

  ...editor('WishlistItem', {
    stored: wishlistItems,
    fields: ['Title', 'Status', 'WishlistTypeID', 'DescriptionHTML', 'RejectionReason', 'HelpPanelID'],
    // A function, so that each new request gets its own lists and its own Map of votes. A shared
    // Map would give every new request the same voters.
    blank: () => ({ DescriptionHTML: '', RejectionReason: '', HelpPanelID: '', InternalAnswers: [], comments: [], votes: new Map() }),
    complaint(request, { WishlistProposalID }) {
      if (!isWholeRequest(request) || !typeOf(request))
        return 'A request needs a title, a type and a status, and a rejected one its reason.'
      if (!constants.WishlistItem.Statuses.includes(request.Status)) return 'This status is not known.'
      // Asked before the save, so a withdrawn proposal does not leave a new request behind. A save
      // without a proposal finds none and passes.
      if (wishlistProposals.find(WishlistProposalID)?.Status === 'Withdrawn') return withdrawn
    },
    // The link needs the ID of the request, so it waits until the save is done.
    afterSave({ WishlistItemID }, { WishlistProposalID }) {
      const proposal = wishlistProposals.find(WishlistProposalID)
      if (proposal) attach(proposal, WishlistItemID)
    },
    // Votes and comments are blanked in the copy and stay in the stored request. The internal
    // survey is added from the type, so the editor knows which questions to open.
    view: (request) => ({ ...request, votes: undefined, comments: undefined, InternalSurveyIDLong: typeOf(request)!.InternalSurveyIDLong }),
  }),

  'Workstation\\AnswerWishlistItem': ({ id, submissionID }, call) =>
    change(id, call, (request) => {
      const submission = submissionByLongID(submissionID)
      if (!submission || surveyIDLong(submission.SurveyID) !== typeOf(request)!.InternalSurveyIDLong)
        return "These are no answers to the internal survey of this request's type."
      // New answers replace the earlier ones as a whole.
      request.InternalAnswers = answersInWords(submission)
    }),

  'Workstation\\MergeWishlistItem': ({ id, intoID }, call) =>
    change(id, call, (request) => {
      const target = wishlistItems.find(intoID)
      if (!target) return gone
      if (target === request) return 'A request can not be merged into itself.'
      // Later entries win in a Map, so a member who voted for both counts once and keeps the
      // subscription chosen at the target. With 64 votes here and 41 of the same members there, 64
      // remain.
      target.votes = new Map([...request.votes, ...target.votes])
      // Both threads become one in order of time, oldest first. The stamps are compared as text.
      target.comments = [...target.comments, ...request.comments].sort((one, other) => one.DateAdded.localeCompare(other.DateAdded))
      remove(request, target)
    }),

  'Workstation\\DeleteWishlistItem': ({ id }, call) => change(id, call, remove),

  'Pickers\\WishlistItems': ({ searchText }, call) =>
    isStaff(call)
      ? ok(
          wishlistItems.current
            .filter((each) => each.WishlistItemID === Number(searchText) || mentions(searchText, each.Title))
            .map(({ WishlistItemID, Title }) => ({ WishlistItemID, Title })),
        )
      : refuse(noAccess),
}
