import type { StateName } from '#contract/states'
import { computed, defineComponent, h, type PropType } from 'vue'
import { navigation, type GoOptions, type NextViewOptions, type Params } from './navigation'

/** A link to a state: an address that can be copied and opened elsewhere, and no page load when it is followed here. */
export const StateLink = defineComponent({
  name: 'StateLink',
  props: {
    to: { type: String as PropType<StateName>, required: true },
    params: { type: Object as PropType<Params> },
    options: { type: Object as PropType<GoOptions & NextViewOptions> },
  },
  setup(props, { slots }) {
    const current = computed(() => (navigation.current.name === props.to ? 'page' : undefined))
    const follow = (event: MouseEvent) => {
      if (event.defaultPrevented || event.ctrlKey || event.metaKey || event.shiftKey) return
      event.preventDefault()
      const { disableBack, disableAnimate, ...options } = props.options ?? {}
      navigation.nextViewOptions({ disableBack, disableAnimate })
      void navigation.go(props.to, props.params, options)
    }
    return () => {
      const href = navigation.href(props.to, props.params)
      // Pages that other sites embed have few of the screens that the texts around them link to.
      if (!href && Environment.purpose === 'api') return undefined
      return h('a', { href: href ?? '/', 'aria-current': current.value, onClick: follow }, slots.default?.())
    }
  },
})
