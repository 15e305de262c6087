import type { StateName } from '#contract/states'
import { createModule, findModule, type FrameworkModule } from './modules'
import { poolState, type StateRecord } from './states'

export interface ComponentConfig {
  moduleName: string
  requires?: string[]
  app?: string
}

type ComponentStatics = Partial<ComponentConfig>

/** A class file of the app: `register` says which parts and states the feature consists of. */
export class ModuleComponent {
  config!: ComponentConfig

  constructor() {
    const { moduleName, requires, app } = this.constructor as ComponentStatics
    if (!moduleName) throw new Error('static field moduleName is required')
    this.configure({ moduleName, requires, app })
  }

  configure(config: ComponentConfig) {
    this.config = config
  }

  module(name: string, requires?: string[]): FrameworkModule {
    const existing = findModule(name)
    if (!existing) return createModule(name, requires)
    const own = (this.constructor as ComponentStatics).requires ?? []
    existing.requires = [...new Set([...(requires ?? []), ...own])]
    return existing
  }

  register() {}
}

export class AbstractApp extends ModuleComponent {}

export class AbstractDirective extends ModuleComponent {}

export class AbstractService extends ModuleComponent {}

export class AbstractController extends ModuleComponent {
  registerAvailableRouteState(state: StateName, record: StateRecord) {
    poolState(state, record)
  }
}

/** The registration index: constructs and registers each class before the next one is constructed. */
export function registerAll(classes: (new () => ModuleComponent)[]) {
  for (const Component of classes) new Component().register()
}
