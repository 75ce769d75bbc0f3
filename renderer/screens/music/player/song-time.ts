/** "3:07"; a dash while the length is unknown. */
export function formatSongTime(seconds: number | null): string {
  if (seconds === null) return '–'
  const whole = Math.floor(seconds)
  return `${Math.floor(whole / 60)}:${String(whole % 60).padStart(2, '0')}`
}
