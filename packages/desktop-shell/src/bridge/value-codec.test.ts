import { describe, expect, it } from 'vitest'
import { decodeValue, encodeValue } from './value-codec'

const carried = (value: unknown) => decodeValue(encodeValue(value))

describe('values between the processes', () => {
  it.each([
    ['plain data', { list: [1, 'two', null, true], nested: { text: '\u2028 “’ 🪻' } }],
    ['undefined', undefined],
    ['undefined inside', { color: undefined, list: [undefined, 1] }],
    ['dates', { at: new Date(1_700_000_000_123), never: new Date(Number.NaN) }],
    ['bytes', { file: new Uint8Array([0, 255, 42]) }],
    ['a buffer', new Uint8Array([0, 255, 42]).buffer],
    ['numbers beyond JSON', [Number.POSITIVE_INFINITY, Number.NEGATIVE_INFINITY, Number.NaN]],
    ['a record that looks like a mark', { $: 'date', value: 5, at: new Date(5) }],
    ['a record with its own "__proto__"', JSON.parse('{"__proto__": {"a": 1}, "b": 2}')],
  ])('carries %s', (_, value) => {
    expect(carried(value)).toStrictEqual(value)
  })

  it('carries many bytes', () => {
    const bytes = Uint8Array.from({ length: 70_000 }, (_, index) => index % 256)
    expect(Buffer.compare(carried(bytes) as Uint8Array, bytes)).toBe(0)
  })

  it('takes a view of a larger buffer for its own bytes only', () => {
    const view = new Uint8Array([1, 2, 3, 4]).subarray(1, 3)
    expect(carried(view)).toEqual(new Uint8Array([2, 3]))
  })

  it.each([() => 1, new Map(), new Set([1]), 1n])('refuses what has no plain form: %s', value => {
    expect(() => encodeValue({ value })).toThrow('cannot be sent')
  })
})
