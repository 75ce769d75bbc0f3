/** How many lines high the first letter of a paragraph may be. */
export const DROP_CAP_LINE_COUNTS = [2, 3, 4, 5] as const
export type DropCapLines = (typeof DROP_CAP_LINE_COUNTS)[number]

export function normalizeDropCapLines(value: unknown): DropCapLines | null {
  return DROP_CAP_LINE_COUNTS.find(lines => lines === Number(value)) ?? null
}
