/// <reference types="vite/client" />

declare module 'vue' {
  // Tells the type checker which components templates may use without an import, and with which
  // props. An entry is a type only and registers nothing at run time, so its key has to agree with
  // the name under which the component is registered.
  interface GlobalComponents {
    /**
     * These two are named exports and are picked by their names; the entries further down take the
     * default export of their module.
     */
    StateView: (typeof import('#framework/screens'))['StateView']
    StateLink: (typeof import('#framework/StateLink'))['StateLink']
    DataGrid: (typeof import('#partials/kit/data-grid'))['default']
    GridTools: (typeof import('#partials/kit/grid-tools'))['default']
    GridRows: (typeof import('#partials/kit/grid-rows'))['default']
    Planviewer: (typeof import('#partials/planviewer'))['default']
    SurveysReports: (typeof import('#templates/surveys_assessments_reports'))['default']
    Planbuilder: (typeof import('#partials/planbuilder'))['default']
    EditAttestation: (typeof import('#partials/edit_attestation'))['default']
    HtmlEditor: (typeof import('#partials/kit/html-editor'))['default']
    ChallengeParticipants: (typeof import('#partials/challenge-edit/participants'))['default']
    CyberFilters: (typeof import('#partials/kit/cyber-filters'))['default']
    KestrovaWorkstationMap: (typeof import('#templates/workstation/map'))['default']
    EditSurvey: (typeof import('#partials/survey-editor/edit-survey'))['default']
    S3File: (typeof import('#templates/directives/s3_file'))['default']
    /**
     * A template may write the tag as `SelectCompanyId` or as `select-company-id`; Vue takes both
     * for the same component.
     */
    SelectCompanyId: (typeof import('#partials/pickers/company-id'))['default']
    SelectEmployeeTags: (typeof import('#partials/pickers/employee-tags'))['default']
    SelectActivityTypeIds: (typeof import('#partials/pickers/activity-type-ids'))['default']
    SelectEmployeeGroupParents: (typeof import('#partials/pickers/employee-group-parents'))['default']
    SelectActivityGroupId: (typeof import('#partials/pickers/activity-group-id'))['default']
    IndividualTypeahead: (typeof import('#partials/pickers/individual'))['default']
    LinkedObjectTypeahead: (typeof import('#partials/pickers/linked-object'))['default']
    Carousel: (typeof import('#templates/directives/carousel'))['default']
    /**
     * The key is the name of the tag and need not follow the file's: `SelectEmployees` comes from
     * `selectemployees`. A moved file needs a change in the path alone.
     */
    SelectEmployees: (typeof import('#templates/directives/selectemployees'))['default']
    CopyHashLink: (typeof import('#partials/copyhashlink'))['default']
    CopyTabLink: (typeof import('#partials/copytablink'))['default']
    ProgressBar: (typeof import('#partials/progressbar'))['default']
    Calendar: (typeof import('#partials/kit/calendar'))['default']
    BiometricsCard: (typeof import('#partials/biometrics_card'))['default']
    HelpIcon: (typeof import('#partials/help/help-icon'))['default']
    HelpBtn: (typeof import('#partials/help/help-btn'))['default']
    HelpFooter: (typeof import('#partials/help/help-footer'))['default']
    InternalHelp: (typeof import('#partials/help/internal-help'))['default']
    AttestationQuestions: (typeof import('#templates/directives/attestations'))['default']
    Chat: (typeof import('#partials/chat'))['default']
  }
}

/**
 * Makes this file a module, so that `declare module 'vue'` adds to Vue's own types. With no import
 * or export at the top level it would declare the module afresh and hide what Vue exports.
 */
export {}
