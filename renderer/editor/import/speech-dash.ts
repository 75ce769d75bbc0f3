/**
 * Tells the dash of a speech from the bullet of a list: word processors make a list of both. Stories have speeches, on
 * the first level of such a list; notes and pages about the world have lists.
 */
export const isSpeechDash = (sign: string, isStory: boolean) => isStory && /^[-–—―]$/.test(sign)
