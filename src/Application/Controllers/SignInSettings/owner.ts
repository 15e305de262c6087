import { navigation } from '#framework/navigation'

declare module '#framework/events' {
  interface Events {
    authSourcesChanged: []
    authSourceCreated: [name: string]
  }
}

/** Whose sources the screen being set up shows, and the state of their list. */
export const currentOwner = () =>
  navigation.includes('app.partnersettings')
    ? ({ AuthSourceOwnerType: 'Partner', home: 'app.partnersettings.sso' } as const)
    : ({ AuthSourceOwnerType: 'Organization', home: 'app.companysettings.sso' } as const)
