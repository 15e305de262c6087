/**
 * The done screen's note for a manual activity that earns no amount.
 */
export const underReview = "We'll review this activity within 72 hours and credit your account if it qualifies"
