/*
 * Builds the sample chats of two challenges as one flat list of messages. The conversations are
 * written as nested threads under a challenge's name; when the list is made, each name is looked
 * up among the challenges and each thread becomes a post followed by its replies. IDs follow from
 * the place in the list and dates from the place in the chat, so moving a thread changes both.
 */
import { moment } from '../tools/dates'
import { remembered } from '../server/state'
import { challenges } from './challenges'
import { personByEmail } from './people'

export interface MessageRecord {
  ChatMessageID: number
  ChallengeID: number
  /** 0 for a post. */
  ParentMessageID: number
  EmployeeID: number
  DateAdded: string
  Message: string
  IsDeleted?: boolean
}

type Said = [EmployeeID: number, Message: string]
const bot = 0

/** Each post with its replies, oldest first. */
function conversations(): Record<string, [post: Said, ...replies: Said[]][]> {
  const maya = personByEmail('member@example.com')!.EmployeeID
  return {
    'Spring Miles': [
      [[bot, '<p>Welcome to <strong>Spring Miles</strong>! Say hello here.</p>']],
      [[201, '<p>Hello all. New shoes, no excuses.</p>']],
      [
        [204, '<p>Does the way to work count?</p>'],
        [202, '<p>On foot or by bike, yes.</p>'],
      ],
      [[207, '<p>Rain all week. I am walking anyway.</p>']],
      [[209, '<p>First five miles done.</p>']],
      [
        [maya, '<p>The river path is open again.</p>'],
        [203, '<p>Good to know, thanks!</p>'],
      ],
      [[bot, '<p>The warm-up is over. On to <strong>the long stretch</strong>!</p>']],
      [[211, '<p>My legs would like a word with the organizers.</p>']],
      [[205, '<p>Anybody for a ride on Saturday?</p>']],
      [[213, '<p>Halfway there.</p>']],
      [
        [
          202,
          '<p>Three loops for the lunch break:</p><ul><li>Mill Lane, 1 mile</li><li>The park, 1.5 miles</li><li>Both bridges, 3 miles</li></ul>',
        ],
      ],
      [
        [201, '<p>Who is in for a walk on Friday at noon?</p>'],
        [maya, '<p>Count me in.</p>'],
        [206, '<p>Me too, if we are back by one.</p>'],
      ],
    ],
    'Step It Up': [
      [
        [204, '<p>Night Shift is coming for you, Kingfishers.</p>'],
        [201, '<p>We will wait at the top of the stairs.</p>'],
      ],
    ],
  }
}

/** The messages of all chats, oldest first. */
export const messages = remembered(() => {
  const list: MessageRecord[] = []
  for (const [name, posts] of Object.entries(conversations())) {
    // Fails when no challenge has this name, so a sample challenge and its key above must be
    // renamed together.
    const { ChallengeID } = challenges.current.find((each) => each.Name === name)!
    posts.forEach((thread, index) => {
      // Read before the push, so that replies take the numbers after it: the third thread finds
      // two messages, its post gets 3, and its reply gets 4 with 3 as parent.
      const postID = list.length + 1
      // Posts lie 20 hours apart, replies one hour: the first of twelve posts is 240 hours old,
      // the last 20, and its replies 19 and 18.
      const hoursAgo = (posts.length - index) * 20
      list.push(
        ...thread.map(([EmployeeID, Message], place) => ({
          ChatMessageID: postID + place,
          ChallengeID,
          ParentMessageID: place && postID,
          EmployeeID,
          Message,
          DateAdded: moment(place - hoursAgo, 'hour'),
        })),
      )
    })
  }
  return list
})
