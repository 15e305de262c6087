/// <reference types="vite/client" />

declare module 'vue' {
  interface GlobalComponents {
    StateView: (typeof import('#framework/screens'))['StateView']
    StateLink: (typeof import('#framework/StateLink'))['StateLink']
    DataGrid: (typeof import('#partials/data_grid'))['default']
    GridTools: (typeof import('#partials/grid_tools'))['default']
    GridRows: (typeof import('#partials/grid_rows'))['default']
  }
}

export {}
