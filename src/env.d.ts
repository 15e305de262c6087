/// <reference types="vite/client" />

declare module 'vue' {
  interface GlobalComponents {
    StateView: (typeof import('#framework/screens'))['StateView']
    StateLink: (typeof import('#framework/StateLink'))['StateLink']
  }
}

export {}
