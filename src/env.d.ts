/// <reference types="vite/client" />

declare module 'vue' {
  interface GlobalComponents {
    StateView: (typeof import('#framework/screens'))['StateView']
    StateLink: (typeof import('#framework/StateLink'))['StateLink']
    DataGrid: (typeof import('#partials/data_grid'))['default']
    GridTools: (typeof import('#partials/grid_tools'))['default']
    GridRows: (typeof import('#partials/grid_rows'))['default']
    CyberFilters: (typeof import('#partials/cyber-filters'))['default']
    S3File: (typeof import('#templates/directives/s3_file'))['default']
    SelectCompanyId: (typeof import('#partials/pickers/company-id'))['default']
    SelectEmployeeTags: (typeof import('#partials/pickers/employee-tags'))['default']
    SelectActivityTypeIds: (typeof import('#partials/pickers/activity-type-ids'))['default']
    SelectEmployeeGroupParents: (typeof import('#partials/pickers/employee-group-parents'))['default']
    SelectActivityGroupId: (typeof import('#partials/pickers/activity-group-id'))['default']
    IndividualTypeahead: (typeof import('#partials/pickers/individual'))['default']
    LinkedObjectTypeahead: (typeof import('#partials/pickers/linked-object'))['default']
  }
}

export {}
