import { describe, expect, it } from 'vitest'
import { z } from 'zod'
import { checked } from './handler-table'

describe('checked', () => {
  const rename = checked(
    [z.number().int().positive(), z.object({ name: z.string() }).optional()],
    (id, change) => [id, change?.name],
  )

  it('hands the arguments on once they fit', () => {
    expect(rename(1, { name: 'Tide' })).toEqual([1, 'Tide'])
    expect(rename(1)).toEqual([1, undefined])
  })

  it('refuses what does not fit with a sentence that names the place', () => {
    const refuse = () => rename(1, { name: 7 as unknown as string })
    expect(refuse).toThrow(/expected string.*\(name\)/)
    expect(() => rename(0)).toThrow()
  })
})
