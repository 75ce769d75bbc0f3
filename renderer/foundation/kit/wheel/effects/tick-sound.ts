import { clamp } from '@shared/utils/clamp'

const CLICK_SECONDS = 0.008

let audio: { readonly context: AudioContext; readonly click: AudioBuffer } | null = null

/** One context for all wheels. The click is a burst of noise that dies at once. */
function prepareAudio() {
  if (audio || typeof AudioContext === 'undefined') return
  const context = new AudioContext()
  const length = Math.round(context.sampleRate * CLICK_SECONDS)
  const click = context.createBuffer(1, length, context.sampleRate)
  const noise = (_: unknown, at: number) => (Math.random() * 2 - 1) * (1 - at / length) ** 4
  click.copyToChannel(Float32Array.from({ length }, noise), 0)
  audio = { context, click }
}

type TickSoundOptions = {
  readonly volume?: number
  /** The velocity in px/ms at which the click is loudest. */
  readonly fullAt?: number
  /** Ticks that follow a played one sooner than this many ms are dropped. */
  readonly interval?: number
  /** How much the click brightens with speed, 0 to 1. */
  readonly dynamicTimbre?: boolean | number
}

/** Returns a handler for a wheel's `onTick`. Audio is opened by the first tick, which stays silent. */
export function createTickSound(options: TickSoundOptions = {}) {
  const { volume = 0.5, fullAt = 2, interval = 22, dynamicTimbre = false } = options
  let lastPlayed = Number.NEGATIVE_INFINITY
  return (_index: number, velocity: number) => {
    if (!audio) return prepareAudio()
    if (performance.now() - lastPlayed < interval) return
    lastPlayed = performance.now()
    const { context, click } = audio
    if (context.state === 'suspended') void context.resume()
    const rate = Math.min(1, Math.abs(velocity) / Math.max(0.01, fullAt)) || 0
    const timbre = clamp(Number(dynamicTimbre), 0, 1)
    const source = new AudioBufferSourceNode(context, { buffer: click })
    const filter = new BiquadFilterNode(context, {
      type: 'bandpass',
      frequency: 2400 + timbre * (rate * 1600 - 400),
      Q: 1.2 - timbre * rate * 0.5,
    })
    const gain = new GainNode(context, { gain: volume * (0.25 + 0.75 * rate) })
    source.connect(filter).connect(gain).connect(context.destination)
    source.start()
  }
}
