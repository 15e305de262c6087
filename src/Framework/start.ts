import { createApp, h, resolveComponent, type App } from 'vue'
import { attributes, elements, loadModules } from './modules'
import { lazyPart } from './lazyPart'
import { fromWhen } from './fromWhen'
import { navigation } from './navigation'
import { root } from './root'
import { StateView } from './screens'
import { StateLink } from './StateLink'

const inKebabCase = (name: string) => name.replace(/[A-Z]/g, (letter) => `-${letter.toLowerCase()}`)

/** Elements by their names; one that comes with a condition is drawn, and so fetched, only from when that first holds. */
export type Beside = (string | [name: string, isNeeded: () => unknown])[]

/**
 * Starts the app module on the page: all parts first, then the configuration and run blocks, then the first screen.
 * The elements named in `beside` stand outside the view and stay whatever it shows.
 */
export function startApp(appModule: string, beside: Beside, prepare: (app: App) => void) {
  const others = beside.map((each) =>
    typeof each === 'string' ? { name: each, drawn: { value: true } } : { name: each[0], drawn: fromWhen(each[1]) },
  )
  const app = createApp(() => [h(StateView), ...others.map(({ name, drawn }) => drawn.value && h(resolveComponent(name)))])
  app.config.globalProperties.root = root
  app.component('StateView', StateView).component('StateLink', StateLink)
  const modules = loadModules(appModule)
  // The wrapper hands everything on by itself: inherited as well, a listener beside `v-model` would be called twice.
  for (const [name, { template }] of elements())
    app.component(
      inKebabCase(name),
      Object.assign(
        lazyPart(async () => (await template!()).default),
        { inheritAttrs: false },
      ),
    )
  for (const [name, directive] of attributes()) app.directive(inKebabCase(name), directive)
  prepare(app)
  for (const module of modules) module.configBlocks.forEach((block) => block())
  for (const module of modules) module.runBlocks.forEach((block) => block())
  app.mount('#app')
  void navigation.start()
  return app
}
