/** How the playhead and the comparison handle come to rest after a drag. */
export const SETTLE_SPRING = { type: 'spring', duration: 0.25, bounce: 0 } as const
