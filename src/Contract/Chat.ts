/** A post, or a reply to one. */
export interface ChatMessage {
  ChatMessageIDLong: string
  /** 0 for a post. */
  ParentMessageID: number
  /** The author; the program's own bot has the id 0. */
  Individual: { EmployeeID: number; FullName?: string; ProfileImage?: string }
  EmployeeID: number
  DateAdded: string
  /** Markup that somebody else wrote. */
  Message: string
  IsDeleted?: boolean
  /** A post's replies. */
  Messages?: ChatMessage[]
}

export interface Chat {
  /** The posts of one page. */
  Messages: ChatMessage[]
  totalPages: number
  EnableUserPosts?: boolean
  EnableUserReplies?: boolean
  EnableUserMessageDeletes?: boolean
}

declare module './endpoints' {
  interface Endpoints {
    'Chat\\GetChat': { params: { chatIDLong: string; page: number }; payload: { Chat: Chat } }
    'Chat\\GetChatMessages': { params: { chatIDLong: string; page: number }; payload: { Messages: ChatMessage[] } }
    /** These two answer with the first page. */
    'Chat\\SaveChatMessage': { params: { chatIDLong: string; messageHTML: string; parentMessageIDLong?: string }; payload: { Chat: Chat } }
    'Chat\\DeleteChatMessage': {
      params: { chatIDLong: string; messageIDLong: string; parentMessageIDLong?: string }
      payload: { Chat: Chat }
    }
  }
}
