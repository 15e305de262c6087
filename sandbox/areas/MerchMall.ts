import { ok, type Answers } from '../answers'

export const answers: Answers = {
  // Nobody can order yet.
  'MerchMall\\GetMerchOrderHistory': () => ok([]),
}
