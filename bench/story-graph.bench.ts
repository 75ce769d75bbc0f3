/*
 * Pans a graph of concepts and then a plain canvas laid over it, and compares the work in their
 * frames. The shapes for the plain canvas are caught during a first pan that is not measured, by
 * spies on the graph's drawing context. After that the rounds alternate: the graph is panned
 * uncovered, then the canvas is put on top, takes the same mouse moves and is removed again.
 */
import type { Page } from 'playwright-core'
import { launchProgram } from '../tests/lib/program'
import { type Benchmark, median } from './lib/compare'
import { openFilledBook } from './lib/filled-book'
import { meterFrames, passFrames } from './lib/frame-work'

const NODES = 1000
const LINKS = 5000
const STEPS = 30
const ROUNDS = 3

/**
 * Needs a relation `numbers` whose n reaches 5,000, and a project 1. The colours stay within six
 * hex digits: 8 * 1912000 is 15,296,000, below 16,777,216. Each concept is the source of five
 * links, one for every thousand of n, and their targets lie 1 to 37 places further on, then 41 to
 * 77, and so on. So no link is doubled and none leads back to its source: n = 1 links 2 to 4, n =
 * 1001 links 2 to 47.
 */
const WORLD = `
  INSERT INTO entity_types (id, project_id, name, color)
    SELECT 1000 + n, 1, 'Kind ' || n, printf('#%06x', n * 1912000) FROM numbers WHERE n <= 8;
  INSERT INTO concepts (id, project_id, name, type_id)
    SELECT n, 1, 'Concept ' || n, 1001 + n % 8 FROM numbers WHERE n <= ${NODES};
  INSERT INTO relationship_types (id, project_id, name, color)
    SELECT 1000 + n, 1, 'Bond ' || n, printf('#%06x', n * 2712000) FROM numbers WHERE n <= 6;
  INSERT INTO relationships (type_id, source_type, source_id, target_type, target_id)
    SELECT 1001 + n % 6, 'concept', n % ${NODES} + 1,
      'concept', (n + 1 + (n - 1) / ${NODES} * 40 + n * n % 37) % ${NODES} + 1
    FROM numbers WHERE n <= ${LINKS};`

/**
 * The page's work in a frame while the settled graph is panned, over a bare canvas that draws the same
 * circles and lines, which are recorded from a frame of the graph.
 */
export default {
  limit: 1.75,
  async measure() {
    const program = await launchProgram()
    try {
      const page = await openFilledBook(program, '/dashboard', WORLD)
      const canvas = page.locator('canvas[aria-busy="false"]')
      // The locator matches only once the canvas is no longer busy, so the long timeout is for the
      // graph to settle.
      await canvas.scrollIntoViewIfNeeded({ timeout: 120_000 })
      const { x, y } = (await canvas.boundingBox())!
      const pan = () => panFrom(page, x + 8, y + 8)
      // The spies must be in place before this first pan, which makes the graph draw the frame to
      // be recorded.
      const bare = await page.evaluateHandle(recordBareCanvas)
      await pan()
      const drawn = await bare.evaluate(({ stopRecording }) => stopRecording())
      // With other counts the two sides would not draw the same amount, and the ratio would mean
      // nothing.
      if (drawn.circles !== NODES || drawn.lines !== LINKS) {
        throw new Error(`The graph drew ${JSON.stringify(drawn)}`)
      }
      const ours: number[] = []
      const plain: number[] = []
      for (let round = 0; round < ROUNDS; round += 1) {
        ours.push(typicalFrame(await meterFrames(page, pan)))
        await bare.evaluate(({ cover }) => cover(true))
        plain.push(typicalFrame(await meterFrames(page, pan)))
        await bare.evaluate(({ cover }) => cover(false))
      }
      const [subjectMs, baselineMs] = [median(ours), median(plain)]
      return { ratio: subjectMs / baselineMs, subjectMs, baselineMs }
    } finally {
      await program.dispose()
    }
  },
} satisfies Benchmark

/** There and back, so that the whole graph stays in view. */
async function panFrom(page: Page, x: number, y: number) {
  await page.mouse.move(x, y)
  await page.mouse.down()
  for (let step = 1; step <= STEPS; step += 1) {
    // Step 10 is 10 pixels to the right of the start, step 15 is 15, step 20 is 10 again and step
    // 30 is back at 0.
    await page.mouse.move(x + Math.min(step, STEPS - step), y)
    await passFrames(page, 1)
  }
  await page.mouse.up()
}

/** Of the frames in which a step was made: those between two steps are idle, and would flatter. */
const typicalFrame = (frames: readonly number[]) =>
  median(frames.toSorted((a, b) => b - a).slice(0, STEPS))

/** Runs in the page. */
function recordBareCanvas() {
  const graph = document.querySelector('canvas')!
  const watched = graph.getContext('2d')!
  let lines: [number, number, number, number][] = []
  let circles: [number, number, number][] = []
  let from: [number, number] = [0, 0]
  let transform = new DOMMatrix()
  const spies = {
    // The graph clears before it draws, so what is left at the end is the last frame alone.
    clearRect: () => {
      lines = []
      circles = []
    },
    moveTo: (x: number, y: number) => {
      from = [x, y]
    },
    lineTo: (x: number, y: number) => lines.push([...from, x, y]),
    arc: (x: number, y: number, radius: number) => {
      circles.push([x, y, radius])
      // The recorded coordinates are those before the transform, so it is needed to replay them.
      // That of the last circle serves for the whole frame.
      transform = watched.getTransform()
    },
  }
  // Own properties hide the methods of the prototype; stopRecording deletes them, and the graph
  // draws as before.
  Object.assign(watched, spies)

  const bare = Object.assign(document.createElement('canvas'), {
    width: graph.width,
    height: graph.height,
  })
  bare.style.cssText = 'position: absolute; inset: 0; width: 100%; height: 100%'
  const canvas = bare.getContext('2d')!
  const draw = (shift: number) => {
    // Clearing has to cover the whole bitmap, so the transform of the previous draw must go first.
    canvas.resetTransform()
    canvas.clearRect(0, 0, bare.width, bare.height)
    // `translate` returns a new matrix, so the shifts of successive moves do not add up.
    canvas.setTransform(transform.translate(shift, 0))
    for (const [x, y, toX, toY] of lines) {
      canvas.beginPath()
      canvas.moveTo(x, y)
      canvas.lineTo(toX, toY)
      canvas.stroke()
    }
    for (const [x, y, radius] of circles) {
      canvas.beginPath()
      canvas.arc(x, y, radius, 0, 2 * Math.PI)
      canvas.fill()
    }
  }
  bare.onpointermove = ({ offsetX }) => requestAnimationFrame(() => draw(offsetX))
  return {
    stopRecording() {
      for (const name of Object.keys(spies)) Reflect.deleteProperty(watched, name)
      return { lines: lines.length, circles: circles.length }
    },
    cover: (isOn: boolean) => (isOn ? graph.after(bare) : bare.remove()),
  }
}
