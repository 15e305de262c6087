import { reactive } from 'vue'

/**
 * The root level: the one record that every screen and template can read.
 * Who sets a value adds its line with `declare module '#framework/root'`.
 */
export interface Root {
  /** The build is the phone app. */
  isMobileApp?: boolean
  /** The origin of the server's API and of content addresses. */
  APIServerDomain?: string
}

export const root: Root = reactive({})

declare module 'vue' {
  interface ComponentCustomProperties {
    root: Root
  }
}
