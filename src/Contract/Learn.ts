import type { CrudEndpoint } from './Crud'
import type { GetEndpoint, SaveEndpoint } from './Workstation'

export type LearnContentType = 'article' | 'video' | 'tool' | 'quiz' | 'news' | 'image'

/** How often the library's newsletter comes; empty where the server doesn't say. */
export type CommPref = 'off' | 'weekly' | 'monthly' | ''

/** A topic of the library. */
export interface LearnTag {
  LearnTagID: number
  Tag: string
  Slug: string
  /** The class name of an icon. */
  Icon?: string | null
  ChildLearnTags?: LearnTag[]
  /** Its links to items. */
  LearnContentTags?: unknown[]
  /** The member's newsletter covers it. */
  isSubscribed?: boolean
  /** The member has changed it, or one of its sub-topics. */
  isDirty?: boolean
}

/** An item of the library. Headline, blurb, author, body and copyright are markup. */
export interface LearnContent {
  LearnContentID: number
  Type: LearnContentType
  Headline?: string
  Blurb?: string
  Author?: string
  Body?: string
  Copyright?: string
  ImageURL?: string | null
  Thumbnail?: string | null
  VideoURL?: string | null
  /** A whole document. */
  ToolEmbed?: string | null
  QuizIDLong?: string | null
  WordCount?: number | null
  PublishDate?: string
  Starred?: boolean
  LearnTags?: LearnTag[]
  RecommendedLearnContent?: LearnContent[]
}

/** An item as staff edit it. It keeps the values of its former kinds, which members don't get. */
export interface LearnContentRecord extends Omit<LearnContent, 'WordCount' | 'QuizIDLong'> {
  /** A SurveyID. */
  QuizID?: string | null
  /** Of a video, its seconds. */
  WordCount?: string
  Sources?: string
  LearnTags: LearnTag[]
}

/** What an item of a kind can't do without. */
export const neededFor: Partial<Record<LearnContentType, 'VideoURL' | 'ToolEmbed' | 'QuizID'>> = {
  video: 'VideoURL',
  tool: 'ToolEmbed',
  quiz: 'QuizID',
}

declare module './endpoints' {
  interface Endpoints {
    /** `Breadcrumbs`: the topics of the path by their slugs. */
    'Learn\\GetLibraryTopics': {
      params: { currentTag: string | null; breadcrumbs: string[] }
      payload: { Topic?: LearnTag | null; ChildTopics: LearnTag[]; Breadcrumbs: Record<string, LearnTag> }
    }
    'Learn\\GetLearnContent': {
      params: { recursive: boolean; slug: string | null; searchText: string; contentType: string | null }
      payload: { LearnContent: LearnContent[]; ContentTypes: LearnContentType[]; CommPref?: CommPref }
    }
    'Learn\\GetLearnContentItem': {
      params: { learnContentItemID: number | string }
      payload: { LearnContentItem: LearnContent; CommPref?: CommPref }
    }
    /** `viewSecs` is the total of the view so far. A report without an id begins a view. */
    'Learn\\SaveLearnItemViewTime': {
      params: { viewSecs: number; learnContentViewIDLong: string | null; learnContentItemID: number }
      payload: { LearnContentViewIDLong: string }
    }
    'Learn\\GetLearnTopics': { params: { searchTerm: string | null }; payload: { LearnTopics: LearnTag[]; CommPref?: CommPref } }
    /** Saved only where a payload comes back. */
    'Learn\\SaveMyTopics': { params: { myTopics: LearnTag | LearnTag[]; commPref?: CommPref }; payload: object }

    'CRUD\\LearnContents': CrudEndpoint<LearnContent>
    'Workstation\\GetLearnContent': GetEndpoint<LearnContentRecord>
    'Workstation\\SaveLearnContent': SaveEndpoint<LearnContentRecord>
    /** The topics under which an item can be filed. */
    'Workstation\\LearnContentTags': { params: object; payload: LearnTag[] }
    'Workstation\\CheckQuiz': { params: { QuizID: string }; payload: { Name: string; DescriptionHTML?: string; SurveyIDLong: string } }
  }
}
