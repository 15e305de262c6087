import { ref } from 'vue'

const query = window.matchMedia('(width < 800px)')

/** On a small screen the menu lies over what it opens. */
export const isSmall = ref(query.matches)
query.addEventListener('change', () => (isSmall.value = query.matches))
