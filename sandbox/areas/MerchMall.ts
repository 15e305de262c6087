import { ok, type Answers } from '../answers'

export const merchMall: Answers = {
  // Nobody can order yet.
  'MerchMall\\GetMerchOrderHistory': () => ok([]),
}
