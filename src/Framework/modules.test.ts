/*
 * Registers small classes and loads their modules, to check how repeated names, dependencies and
 * missing pieces are settled. The tests share one registry, so it is emptied before each.
 */
import { beforeEach, expect, test } from 'vitest'
import { AbstractService } from './components'
import { findFilter, findModule, loadModule, resetModules } from './modules'

beforeEach(resetModules)

test('a module keeps the parts of every class, the dependencies of the last one, and the later of two same names', () => {
  class First extends AbstractService {
    static moduleName = 'shared'
    static requires = ['one']
    override register() {
      this.module('shared', this.config.requires)
        .filter('same', () => 'first')
        .filter('own', () => 'kept')
    }
  }
  class Second extends AbstractService {
    static moduleName = 'shared'
    static requires = ['two']
    override register() {
      this.module('shared', this.config.requires).filter('same', () => 'second')
    }
  }
  new First().register()
  new Second().register()
  // The call of `module` alone creates 'two', which has to exist before 'shared' is loaded.
  new (class extends AbstractService {
    static moduleName = 'two'
  })().module('two')

  // The second list replaces ['one'] instead of joining it; nothing creates 'one', so keeping it
  // would make the load below throw.
  expect(findModule('shared')?.requires).toEqual(['two'])
  expect([...loadModule('shared')].map((module) => module.name)).toEqual(['two', 'shared'])
  // Loading applies registrations in order, so the later 'same' overwrites the earlier one.
  expect(findFilter('same')?.(0 as never)).toBe('second')
  expect(findFilter('own')?.(0 as never)).toBe('kept')
})

test('a class without a module name and a module that nobody created stop the start', () => {
  expect(() => new AbstractService()).toThrow('static field moduleName is required')
  new (class extends AbstractService {
    static moduleName = 'lonely'
  })().module('lonely', ['missing'])
  expect(() => loadModule('lonely')).toThrow('missing')
})
