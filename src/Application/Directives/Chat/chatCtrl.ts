import { reactive, watch } from 'vue'
import { keepEntries } from '#app/Services/Forms/keepEntries'
import { createDraft, type Draft } from '#app/Services/UIKit/draft'
import { maskedCall, notLoaded } from '#app/Services/UIKit/maskedCall'
import { useUnderWay } from '#app/Services/UIKit/underWay'
import { useLoad, type Load } from '#app/Services/UIKit/useLoad'
import { may } from '#app/Utility/may'
import { escapeHTML } from '#app/Utility/texts'
import type { Chat, ChatMessage } from '#contract/Chat'
import { root } from '#framework/root'

interface Unsent {
  field: 'newMessage' | 'newReply'
  text: string
  draft: Draft
}

export type ChatModel = ReturnType<typeof chatCtrl>

const isPhone = Environment.purpose === 'mobile'

/** The phone's fields take plain text; the console's editor writes markup itself. */
const asMarkup = (text: string) => (isPhone ? escapeHTML(text.trim()).replace(/\r?\n/g, '<br>') : text)

const read = (markup: string) => new DOMParser().parseFromString(markup, 'text/html').body
const wordsOf = (markup: string) => read(markup).textContent?.trim()

/** An editor in which nothing stands may still hold an empty heading or list. */
const isEmpty = (markup: string) => !wordsOf(markup) && !read(markup).querySelector('img, hr, table')

const allMessages = ({ Messages }: Chat) => Messages.flatMap((post) => [post, ...(post.Messages ?? [])])

const isOwn = ({ ParentMessageID, Individual, EmployeeID }: ChatMessage) =>
  (ParentMessageID ? EmployeeID : Individual.EmployeeID) === root.RootData?.Individual?.EmployeeID

/** One chat, page by page. What others write shows when the member comes back to it. */
export function chatCtrl(chatIDLong: string) {
  const drafts = { newMessage: createDraft(), newReply: createDraft() }
  /** The messages of every page that has shown. */
  const seen = new Set<string>()
  let wanted = 1
  const first: Load = useLoad('Chat\\GetChat', { mask: false, quiet: true, params: () => ({ chatIDLong, page: 1 }), show })
  const paging: Load = useLoad('Chat\\GetChatMessages', {
    mask: false,
    quiet: true,
    onFailure: notLoaded,
    params: () => ({ chatIDLong, page: wanted }),
    show({ Messages }) {
      chat.Chat.Messages = Messages
      chat.currentPage = wanted
      note()
    },
  })

  const chat = reactive({
    Chat: { Messages: [], totalPages: 0 } as Chat,
    currentPage: 1,
    first,
    paging,
    posting: false,
    /** What is being written; all reply forms share one text. */
    vm: { newMessage: '', newReply: '' },
    /** The phone's form for a post is open. */
    showsPost: false,
    /** The post whose reply form is open. */
    replyTo: undefined as ChatMessage | undefined,
    nextPage: (): void => turnTo(chat.currentPage + 1),
    prevPage: (): void => turnTo(chat.currentPage - 1),
    lookAgain: () => void (chat.first.loading || chat.currentPage > 1 || chat.first.refresh()),
    cancelReply: () => void Object.assign(chat, { replyTo: undefined, vm: { ...chat.vm, newReply: '' } }),
    PostNewMessage,
    DeleteMessage,
  })
  /** What was cancelled on the phone waits in its form for a second thought, but nobody is asked about it later. */
  const cancelled = { newMessage: false, newReply: false }
  const noteClosing = (field: keyof typeof cancelled) => (isOpen: boolean) => void (cancelled[field] = !isOpen && !chat.posting)
  watch(() => chat.showsPost, noteClosing('newMessage'), { flush: 'sync' })
  watch(() => !!chat.replyTo, noteClosing('newReply'), { flush: 'sync' })
  const isWriting = (field: keyof typeof cancelled) => !cancelled[field] && !isEmpty(chat.vm[field])
  keepEntries(() => !chat.posting && (isWriting('newMessage') || isWriting('newReply')))
  const underWay = useUnderWay<Unsent>(`message in ${chatIDLong}`)
  underWay.takeOver(({ field, text, draft }) => {
    // Another message goes under its own key.
    if (!isEmpty(chat.vm[field])) return false
    chat.vm[field] = text
    drafts[field] = draft
    return true
  })
  if (chatIDLong) void first.load()
  return chat

  function show({ Chat }: { Chat: Chat }): void {
    Object.assign(chat, { Chat, currentPage: 1 })
    note()
  }

  function note() {
    for (const each of allMessages(chat.Chat)) seen.add(each.ChatMessageIDLong)
  }

  function turnTo(page: number) {
    wanted = page
    void paging.load()
  }

  async function PostNewMessage(text: string, post?: ChatMessage): Promise<void> {
    const messageHTML = asMarkup(text)
    if (isEmpty(messageHTML) || chat.posting) return
    Object.assign(chat, { posting: true, showsPost: false })
    // In the console a comment stays in sight until it has arrived.
    if (isPhone) chat.replyTo = undefined
    const field = post ? 'newReply' : 'newMessage'
    const params = { chatIDLong, messageHTML, parentMessageIDLong: post?.ChatMessageIDLong }
    const before = new Set(seen)
    const ends = underWay.begin()
    const reply = await maskedCall('Chat\\SaveChatMessage', params, { draft: drafts[field], findOut })
    chat.posting = false
    if (!reply?.success) return
    ends()
    show(reply.payload!)
    empty()

    /** Who sees their post in the list writes the next one. */
    async function findOut() {
      await first.refresh()
      const hasArrived = (each: ChatMessage) =>
        isOwn(each) && !before.has(each.ChatMessageIDLong) && wordsOf(each.Message) === wordsOf(messageHTML)
      if (!allMessages(chat.Chat).some(hasArrived)) return ends({ field, text: chat.vm[field], draft: drafts[field] })
      ends()
      drafts[field].renew()
      if (chat.vm[field] === text) empty()
    }

    /** What stands in the other field has not been sent. */
    function empty() {
      chat.vm[field] = ''
      if (post) chat.replyTo = undefined
    }
  }

  async function DeleteMessage(message: ChatMessage, post?: ChatMessage): Promise<void> {
    const params = { chatIDLong, messageIDLong: message.ChatMessageIDLong, parentMessageIDLong: post?.ChatMessageIDLong }
    const reply = await maskedCall('Chat\\DeleteChatMessage', params, { findOut: first.refresh })
    if (reply?.success) show(reply.payload!)
  }
}

/** In which capacity the member is offered to delete a message, if at all. */
export function deletesAs({ EnableUserMessageDeletes }: Chat, message: ChatMessage): 'member' | 'staff' | undefined {
  if (!EnableUserMessageDeletes || (!message.ParentMessageID && message.IsDeleted)) return undefined
  if (isOwn(message) || may('actedFor', 'chat-moderation')) return 'member'
  return root.ShowKestrovaAdminTools ? 'staff' : undefined
}
