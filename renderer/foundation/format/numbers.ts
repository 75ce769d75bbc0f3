import { clamp } from '@shared/utils/clamp'
import { getCurrentLanguage } from '../texts/interface-language'

/** Cached: making a format takes longer than all else in a table row. */
const formats = new Map<string, Intl.NumberFormat>()

function formatWith(options: Intl.NumberFormatOptions, value: number): string {
  const language = getCurrentLanguage()
  const key = JSON.stringify([language, options])
  const format = formats.get(key) ?? new Intl.NumberFormat(language, options)
  formats.set(key, format)
  return format.format(value)
}

export const formatCount = (count: number) => formatWith({ maximumFractionDigits: 0 }, count)

/** "+120", "+0", "-45". */
export const formatSignedCount = (count: number) => `${count >= 0 ? '+' : ''}${formatCount(count)}`

/** "80K". */
export const formatCompactNumber = (value: number) =>
  formatWith({ notation: 'compact', maximumFractionDigits: 1 }, value)

const BYTE_SIZE_UNITS = ['byte', 'kilobyte', 'megabyte', 'gigabyte', 'terabyte'] as const

/** A size as file managers show it: steps of 1000, one decimal below ten. */
export function formatByteSize(bytes: number): string {
  let size = bytes
  let step = 0
  while (Math.round(size) >= 1000 && step < BYTE_SIZE_UNITS.length - 1) {
    size /= 1000
    step++
  }
  return new Intl.NumberFormat(getCurrentLanguage(), {
    style: 'unit',
    unit: BYTE_SIZE_UNITS[step],
    unitDisplay: step === 0 ? 'long' : 'short',
    maximumFractionDigits: step > 0 && size < 10 ? 1 : 0,
  }).format(size)
}

/**
 * A percentage for a style. Stored positions are either fractions or percentages: up to 1 counts as
 * a fraction.
 */
export function toPercentString(value: string | number | null | undefined): string {
  const number = Number.parseFloat(String(value ?? ''))
  if (Number.isNaN(number)) return '0%'
  return number > 1 ? `${Math.min(number, 100)}%` : `${number * 100}%`
}

/** A scale setting within its range; 1 when it is no number. */
export function clampScale(value: number, minimum: number, maximum: number): number {
  return Number.isFinite(value) ? clamp(value, minimum, maximum) : 1
}

export const cssUrl = (address: string) =>
  `url("${address.replaceAll('\\', '\\\\').replaceAll('"', '\\"')}")`
