/*
 * Serves the chat that belongs to a challenge: reading it page by page, writing posts and replies,
 * and deleting them. The answers enter through inChat, which finds the challenge by its chat ID,
 * leaves access to visit and adds the caller's time zone. The messages of the different chats
 * share one list in order of writing; a post has ParentMessageID 0, a reply the ID of its post.
 * Saving and deleting answer with the first page of the chat, so the caller sees the new state at
 * once.
 */
import type { ChatMessage } from '#contract/Chat'
import { ok, refuse, type Answered, type Answers, type Call } from '../server/answers'
import { chatOf, membershipOf, visit, type Visit } from '../challenges/view'
import { challenges } from '../data/challenges'
import { messages, type MessageRecord } from '../data/chats'
import { personByID } from '../data/people'
import { isInService } from '../data/statuses'
import { inZone, moment } from '../tools/dates'
import { opaqueID } from '../tools/ids'
import { isStaff, may } from '../server/who'

/** Messages are dated by the reader's clock. */
type Reading = Visit & Pick<Call, 'tz'>

const postsPerPage = 10
const gone = 'This message is no longer there.'

export const answers: Answers = {
  'Chat\\GetChat': ({ chatIDLong, page }, call) => inChat(chatIDLong, call, (at) => chat(at, page)),
  'Chat\\GetChatMessages': ({ chatIDLong, page }, call) => inChat(chatIDLong, call, (at) => ok({ Messages: pageOf(at, page) })),

  'Chat\\SaveChatMessage': ({ chatIDLong, messageHTML, parentMessageIDLong }, call) =>
    inChat(chatIDLong, call, (at) => {
      // Without a parent ID nothing matches, and the message becomes a post of its own.
      const post = messageByLongID(at, parentMessageIDLong)
      if (!mayWrite(at)) return refuse('Join the challenge to write in its chat.')
      // Replies go one level deep. An unknown parent gives undefined and a reply gives the ID of
      // its post; neither is 0, so both are refused.
      if (parentMessageIDLong && post?.ParentMessageID !== 0) return refuse(gone)
      // Trimming just tests for emptiness, the message is stored as sent. Markup counts towards
      // the length, and exactly 20,000 characters still pass.
      if (!messageHTML?.trim() || messageHTML.length > 20_000) return refuse('A message has 1 to 20,000 characters.')
      // The new ID is one above that of the last record, 42 after 41. This needs a list that is
      // not empty and has its highest ID at the end.
      messages.current.push({
        ChatMessageID: messages.current.at(-1)!.ChatMessageID + 1,
        ChallengeID: at.challenge.ChallengeID,
        ParentMessageID: post?.ChatMessageID ?? 0,
        EmployeeID: at.member.EmployeeID,
        DateAdded: moment(0),
        Message: messageHTML,
      })
      return chat(at)
    }),

  'Chat\\DeleteChatMessage': ({ chatIDLong, messageIDLong }, call) =>
    inChat(chatIDLong, call, (at) => {
      // The search covers this chat alone, so the ID of a message in another chat counts as gone.
      const message = messageByLongID(at, messageIDLong)
      if (!message) return refuse(gone)
      // The permission to moderate counts just while the member's employer is in service; staff
      // need neither.
      const moderates = (may(at.member, 'chat-moderation') && isInService(at.member.EmployerID!)) || isStaff(call)
      if (message.EmployeeID !== at.member.EmployeeID && !moderates) return refuse('You may only delete your own messages.')
      // The record stays and its text is overwritten. Removing it would leave its replies without
      // a post to hang on.
      Object.assign(message, { IsDeleted: true, Message: '<p><em>This message was deleted.</em></p>' })
      return chat(at)
    }),
}

/**
 * The chat ID is not stored with the messages but worked out for each challenge and compared. The
 * first condition keeps a blank ID from matching anything.
 */
const inChat = <Payload>(chatIDLong: string, call: Call, answer: (visit: Reading) => Answered<Payload>) =>
  visit(
    challenges.current.find((each) => chatIDLong && chatOf(each) === chatIDLong),
    call,
    (at) => answer({ ...at, tz: call.tz }),
  )

const mayWrite = ({ challenge, member, isManager }: Visit) => isManager || !!membershipOf(challenge, member)
const longID = ({ ChatMessageID }: MessageRecord) => opaqueID('message', ChatMessageID)
const messagesOf = ({ challenge }: Visit) => messages.current.filter((each) => each.ChallengeID === challenge.ChallengeID)
const messageByLongID = (at: Visit, id: string | undefined) => messagesOf(at).find((each) => longID(each) === id)
const repliesTo = (post: MessageRecord) => messages.current.filter((each) => each.ParentMessageID === post.ChatMessageID && !each.IsDeleted)

/** Newest first. A deleted post keeps its place as long as it has replies. */
const postsOf = (at: Visit) =>
  messagesOf(at)
    .filter((each) => !each.ParentMessageID && (!each.IsDeleted || repliesTo(each).length))
    .reverse()

/**
 * Pages count from 1 and count posts alone: page 2 takes posts 11 to 20, along with their replies
 * however many there are. A page past the end is empty.
 */
const pageOf = (at: Reading, page: number) =>
  postsOf(at)
    .slice((page - 1) * postsPerPage, page * postsPerPage)
    .map((post) => ({ ...sent(post, at), Messages: repliesTo(post).map((reply) => sent(reply, at)) }))

/**
 * Turns a record into what the reader gets: the ID becomes opaque and the date moves to the
 * reader's zone, while the stored one stays. An author who is no longer found leaves the name and
 * the picture undefined.
 */
function sent(message: MessageRecord, { tz }: Reading): ChatMessage {
  const { ParentMessageID, EmployeeID, DateAdded, Message, IsDeleted } = message
  const { FullName, ProfileImage } = personByID(EmployeeID) ?? {}
  return {
    ChatMessageIDLong: longID(message),
    ParentMessageID,
    EmployeeID,
    DateAdded: inZone(DateAdded, tz),
    Message,
    IsDeleted,
    Individual: { EmployeeID, FullName, ProfileImage },
  }
}

function chat(at: Reading, page = 1) {
  // 21 posts make 3 pages, no posts make 0. Deleted posts that still have replies count here too,
  // as they take up room on the pages.
  const totalPages = Math.ceil(postsOf(at).length / postsPerPage)
  return ok({
    Chat: {
      Messages: pageOf(at, page),
      totalPages,
      EnableUserPosts: mayWrite(at),
      EnableUserReplies: mayWrite(at),
      EnableUserMessageDeletes: true,
    },
  })
}
