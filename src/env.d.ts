/// <reference types="vite/client" />

declare module 'vue' {
  interface GlobalComponents {
    StateView: (typeof import('#framework/screens'))['StateView']
    StateLink: (typeof import('#framework/StateLink'))['StateLink']
    DataGrid: (typeof import('#partials/kit/data-grid'))['default']
    GridTools: (typeof import('#partials/kit/grid-tools'))['default']
    GridRows: (typeof import('#partials/kit/grid-rows'))['default']
    CyberFilters: (typeof import('#partials/kit/cyber-filters'))['default']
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
