/** The class files of the build, in the order of their registration: see `scripts/plugins/class-files.ts`. */
declare module 'virtual:classes' {
  const classes: (new () => import('#framework/components').ModuleComponent)[]
  export default classes
}
