/*
 * Sends values through the encoder and back and expects them unchanged, then checks which ones the
 * encoder refuses. The bytes collected while encoding decide the way back: text alone, or one
 * message of text, line end and bytes.
 */
import { describe, expect, it } from 'vitest'
import { Attachments, decodeMessage, decodeValue, encodeValue, messageParts } from './value-codec'

/** As it goes through the pipe, or with its bytes by way of the loopback server. */
async function carried(value: unknown) {
  const attachments = new Attachments()
  // Encoding fills `attachments`, so their parts and size mean nothing before it.
  const text = encodeValue(value, attachments)
  const message = new Blob(messageParts(text, attachments))
  return attachments.size === 0
    ? decodeValue(text)
    : decodeMessage(new Uint8Array(await message.arrayBuffer()))
}

describe('values between the processes', () => {
  it.each([
    ['plain data', { list: [1, 'two', null, true], nested: { text: '\u2028 “’ 🪻' } }],
    ['undefined', undefined],
    ['undefined inside', { color: undefined, list: [undefined, 1] }],
    ['dates', { at: new Date(1_700_000_000_123), never: new Date(Number.NaN) }],
    ['bytes', { file: new Uint8Array([0, 255, 10]), more: [new Uint8Array([7])], text: '\n' }],
    ['a buffer', new Uint8Array([0, 255, 42]).buffer],
    ['numbers beyond JSON', [Number.POSITIVE_INFINITY, Number.NEGATIVE_INFINITY, Number.NaN]],
    ['a record that looks like a mark', { $: 'date', value: 5, at: new Date(5) }],
    ['a record with its own "__proto__"', JSON.parse('{"__proto__": {"a": 1}, "b": 2}')],
  ])('carries %s', async (_, value) => {
    // Strict, since `toEqual` would also accept a record that lost its `color: undefined`.
    expect(await carried(value)).toStrictEqual(value)
  })

  it('takes a view of a larger buffer for its own bytes only', async () => {
    // The view shares a buffer of four bytes; its own two are recorded as 0 to 2.
    const view = new Uint8Array([1, 2, 3, 4]).subarray(1, 3)
    expect(await carried(view)).toEqual(new Uint8Array([2, 3]))
  })

  // The byte array is refused only because no `Attachments` are passed here.
  it.each([() => 1, new Map(), new Set([1]), 1n, new Uint8Array(1)])(
    'refuses what has no plain form: %s',
    value => {
      expect(() => encodeValue({ value })).toThrow('cannot be sent')
    },
  )
})
