import { computed } from 'vue'

/** True from the first time that the condition holds: for what is fetched once it is needed, and then stays. */
export const fromWhen = (holds: () => unknown) => computed<boolean>((held) => held || !!holds())
