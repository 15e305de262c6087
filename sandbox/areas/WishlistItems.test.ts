/*
 * Follows requests and proposals from both sides: staff merge, attach, reject and delete, and the
 * member's notices and board must show the result. Further tests make sure that a withdrawn
 * proposal stays closed and that the internal survey is not shown to members. The numbers expected
 * come from the seeded data, which `resetAll` is there to restore before each test.
 */
import { beforeEach, expect, test } from 'vitest'
import { personByEmail } from '../data/people'
import { submissionsOf } from '../data/surveySubmissions'
import { wishlistItems, wishlistProposals, wishlistTypes } from '../data/wishlist'
import { ask, callOf } from '../server/ask'
import { resetAll } from '../server/state'

beforeEach(resetAll)

const proposer = 'lio@ternstreet.test'
/**
 * The common beginning is cut off and the rest sorted, so the tests compare what is said and not
 * the order of the notices.
 */
const notices = async () =>
  (await ask(proposer, 'Dashboard\\GetEmpNotifications', {} as never))
    .payload!.map(({ Title }) => Title!.replace('Your request ', ''))
    .sort()
/**
 * Without a second argument the record is sent with an undefined WishlistItemID, and proposal 1
 * still keeps its request, as the second test shows.
 */
const saveProposal = (id: number, WishlistItemID?: number) =>
  ask('staff', 'Workstation\\SaveWishlistProposal', { record: { ...wishlistProposals.find(id)!, Notes: 'Seen.', WishlistItemID } })
const reject = (id: number) => ask('staff', 'Workstation\\RejectWishlistProposal', { id, Notes: '' })

test('a merge moves proposals and comments, and counts one vote a member', async () => {
  const merge = (who: string, intoID: number) => ask(who, 'Workstation\\MergeWishlistItem', { id: 1, intoID })
  // A completed request takes no votes, so the target gets an open status before the member votes
  // for it.
  wishlistItems.find(3)!.Status = 'proposed'
  await ask('member', 'Wishlist\\UpvoteWishlistItem', { WishlistItemID: 3, IsSubscribed: 1, VoteValue: 1 })
  await ask('admin', 'Wishlist\\UpvoteWishlistItem', { WishlistItemID: 1, IsSubscribed: 1, VoteValue: 1 })
  // The refusals come first because the third merge removes request 1: one into itself, one by
  // somebody who is not staff, then the real one.
  expect([(await merge('staff', 1)).success, (await merge('admin', 3)).success, (await merge('staff', 3)).success]).toEqual([
    false,
    false,
    true,
  ])
  // Each of the two requests got one fresh vote, which makes 64 + 2 = 66. Adding up both sides
  // would give 65 + 42 = 107 and count 41 members twice. The match also fails if request 1 is
  // still on the board.
  const { WishlistItems } = (await ask('member', 'Wishlist\\GetWishlistItems', { type: 'device' })).payload!
  // The 41 other voters of the target are among the 64 of the merged request.
  expect(WishlistItems.filter(({ WishlistItemID }) => [1, 3].includes(WishlistItemID))).toMatchObject([
    { TotalVoteValue: 64 + 2, WishlistVotedCheck: true },
  ])
  expect(wishlistItems.find(3)!.comments).toHaveLength(3)
  expect(wishlistProposals.find(1)!.WishlistItemID).toBe(3)
})

test('the member is told that a proposal waits, and what came of it', async () => {
  expect((await saveProposal(1)).payload).toMatchObject({ WishlistItemID: 1, Notes: 'Seen.' })
  // Proposal 1 is attached, 2 and 3 still wait.
  expect(await notices()).toEqual(['is on the board', 'is under review', 'is under review'])
  await saveProposal(2, 2)
  await reject(3)
  expect(await notices()).toEqual(['is on the board', 'is on the board', 'was declined'])
  await ask('staff', 'Workstation\\DeleteWishlistItem', { id: 2 })
  // Deleting request 2 does not decide proposal 2. It goes back to waiting, and the member reads
  // so.
  expect(await notices()).toEqual(['is on the board', 'is under review', 'was declined'])
})

test('a withdrawn proposal can be neither attached nor rejected', async () => {
  // 900002 is the notice of waiting proposal 2, since those IDs are 900000 plus the proposal's
  // own.
  await ask(proposer, 'Dashboard\\CancelSubmission', { taskID: 900_002 })
  // The third way to attach: a new request is made out of the proposal, which has to be refused
  // like the other two.
  const request = { Title: 'Rowers', WishlistTypeID: 1, Status: 'proposed', WishlistProposalID: 2 }
  const replies = [
    await saveProposal(2, 2),
    await reject(2),
    await ask('staff', 'Workstation\\SaveWishlistItem', { record: request as never }),
  ]
  expect(replies.map(({ message }) => message)).toEqual(Array(3).fill('The member has withdrawn this proposal.'))
})

test('the internal survey stays with staff, also while they act as a member', async () => {
  const surveyIDLong = wishlistTypes.find(1)!.InternalSurveyIDLong!
  const told = [
    await ask('member', 'Menu', { key: 'kestrova' }),
    await ask('member', 'Wishlist\\GetWishlistItems', { type: null }),
    await ask('member', 'Surveys\\SurveyList', { type: 'feature' }),
  ]
  // Searching the whole text of the replies finds the ID wherever it might turn up, not just in
  // the field meant for it.
  expect(JSON.stringify(told)).not.toContain(surveyIDLong)
  expect((await ask('member', 'Surveys\\GetSurveyInfo', { surveyIDLong })).success).toBe(false)

  // This call belongs to staff acting as the member, so the survey opens here although the member
  // alone was refused.
  const asMember = callOf('staff', 'member')
  const { SurveyQuestions, StartTime, Survey } = (await ask(asMember, 'Surveys\\GetSurveyInfo', { surveyIDLong })).payload!
  const answers = { [SurveyQuestions[0]!.SurveyQuestionID]: 'A month.' }
  expect(
    (await ask(asMember, 'Surveys\\SubmitSurvey', { surveyIDLong, answers, startTime: StartTime, score: null } as never)).success,
  ).toBe(true)
  // The answers were taken, but they must not be filed as the member's own.
  expect(submissionsOf(personByEmail('member@example.com')!, Survey!.SurveyID)).toEqual([])
})

test.each([
  [1, 'gadget', false],
  [5, 'device', false],
  [5, ' Device', false],
  [5, 'Feature', true],
  [5, 'idea', true],
])('type %i may be named "%s": %s', async (id, Type, isSaved) => {
  // "device" is refused for type 5, and neither a capital nor a blank in front gets it past.
  expect((await ask('staff', 'Workstation\\SaveWishlistType', { record: { ...wishlistTypes.find(id)!, Type } })).success).toBe(isSaved)
})
