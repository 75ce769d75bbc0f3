import type { Page } from 'playwright-core'

/** A place on the map's canvas, as fractions of its width and height. */
export type Place = readonly [x: number, y: number]

/** The map screen, for driving it with the pointer. */
export function mapPage(page: Page) {
  const canvas = page.getByRole('application', { name: 'Map' })
  const ready = () => canvas.and(page.locator('[aria-busy=false]')).waitFor()
  const pointAt = async ([x, y]: Place, steps = 1) => {
    const box = (await canvas.boundingBox())!
    await page.mouse.move(box.x + x * box.width, box.y + y * box.height, { steps })
  }
  const drag = async (from: Place, ...through: readonly Place[]) => {
    await pointAt(from)
    await page.mouse.down()
    for (const place of through) await pointAt(place, 4)
    await page.mouse.up()
  }
  const click = async (...places: readonly Place[]) => {
    for (const place of places) await drag(place)
  }
  const button = (name: string) => page.getByRole('button', { name, exact: true })
  return { canvas, ready, pointAt, drag, click, button }
}
