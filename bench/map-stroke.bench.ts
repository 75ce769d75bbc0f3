import type { Page } from 'playwright-core'
import sharp from 'sharp'
import sprites from '../renderer/features/maps/generated/sprites.json'
import { mapPage } from '../tests/lib/map-page'
import { launchProgram } from '../tests/lib/program'
import { type Benchmark, median } from './lib/compare'
import { openFilledBook } from './lib/filled-book'
import { meterFrames, passFrames } from './lib/frame-work'

const SIDE = 4096
const STAMPS = 2000
const MOVES = 40

/**
 * One move of the brush on the largest map, mostly land and with 2,000 sprites, over the same on an
 * empty map of 500 × 500. Also reports the longest frame from lifting the brush until the stroke is
 * stored, and how long storing takes.
 */
const benchmark: Benchmark = { limit: 1.2, measure }
export default benchmark

async function measure() {
  const empty = await paintOn({ canvas: { width: 500, height: 500 } })
  const full = await paintOn({ canvas: { width: SIDE, height: SIDE }, layers: await fullLayers() })
  return { ratio: full.moveMs / empty.moveMs, baselineMs: empty.moveMs, ...full }
}

async function fullLayers() {
  const disc = `<svg width="${SIDE}" height="${SIDE}"><circle cx="50%" cy="50%" r="44%"/></svg>`
  const mask = await sharp(Buffer.from(disc)).png().toBuffer()
  const colors = await sharp(mask)
    .composite([
      { input: 'renderer/features/maps/generated/textures/grass.webp', tile: true, blend: 'in' },
    ])
    .toBuffer()
  const [landMask, landColorMap] = [mask, colors].map(
    png => `data:image/png;base64,${png.toString('base64')}`,
  )
  const iconIds = Object.keys(sprites).map(path => path.replace('/', '-'))
  const icons = Array.from({ length: STAMPS }, (_, n) => ({
    id: `stamp ${n}`,
    iconId: iconIds[(n % 120) * 6],
    x: 90 * (n % 45),
    y: 90 * Math.floor(n / 45),
    scale: 1.5,
    rotation: 0,
  }))
  return { landMask, landColorMap, icons }
}

async function paintOn(state: object) {
  const program = await launchProgram()
  try {
    const text = JSON.stringify({ version: 1, ...state })
    const insert = `INSERT INTO maps (project_id, name, editor_state) VALUES (1, 'Map', '${text}')`
    return await paint(await openFilledBook(program, '/map', insert))
  } finally {
    await program.dispose()
  }
}

async function paint(page: Page) {
  const map = mapPage(page)
  const lastChange = () =>
    page.evaluate(async () => String((await window.api.getProjectById(1)).projects.updated_at))
  await map.ready()
  await map.button('Terrain').click()
  const untouched = await lastChange()
  await map.click([0.3, 0.5])
  // The first save encodes all of this land, since another program drew it.
  while ((await lastChange()) === untouched) await passFrames(page, 5)
  await whenCalm(page)
  const opened = await lastChange()

  await map.pointAt([0.3, 0.5])
  await page.mouse.down()
  const frames = await meterFrames(page, async () => {
    for (let move = 1; move <= MOVES; move++) {
      await map.pointAt([0.3 + move / 80, 0.5 + 0.2 * Math.sin(move / 5)])
    }
  })

  const lifted = performance.now()
  let storedAfterMs = 0
  const afterLifting = await meterFrames(page, async () => {
    await page.mouse.up()
    while ((await lastChange()) === opened) await passFrames(page, 5)
    storedAfterMs = performance.now() - lifted
  })
  // The frames with a move in them are the busiest.
  const moveMs = median(frames.sort((a, b) => b - a).slice(0, MOVES))
  return { moveMs, longestPauseMs: Math.max(...afterLifting), storedAfterMs }
}

/** Until the coast and the sprites of the opened map are drawn. */
async function whenCalm(page: Page) {
  let work: number[]
  do work = await meterFrames(page, () => passFrames(page, 30))
  while (Math.max(...work) > 8)
}
