import type { StateName } from '#contract/states'
import { createModule, findModule, type FrameworkModule } from './modules'
import { poolState, type StateRecord, type ViewRecord } from './states'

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

  module(name = this.config.moduleName, requires = this.config.requires): FrameworkModule {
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

export interface ScreenRecord
  extends ViewRecord, Pick<StateRecord, 'cache' | 'sticky' | 'followsMember' | 'params' | 'secret' | 'allowed' | 'pageTitle'> {
  /** Where the phone's address differs from the table's. */
  phoneUrl?: string
}

export class AbstractController extends ModuleComponent {
  /** Fills a screen of the tables in `Application/Screens`, which know its address, title, view and permission. */
  registerScreen(state: StateName, { templateUrl, template, controller, phoneUrl, ...record }: ScreenRecord) {
    const url = Environment.purpose === 'mobile' ? phoneUrl : undefined
    poolState(state, { ...record, url, views: { menuContent: { templateUrl, template, controller } } })
  }

  /** A state that no table lists. */
  registerAvailableRouteState(state: StateName, record: StateRecord) {
    poolState(state, record)
  }
}

/** The registration index: constructs and registers each class before the next one is constructed. */
export function registerAll(classes: (new () => ModuleComponent)[]) {
  for (const Component of classes) new Component().register()
}
