/*
 * Takes one screenshot of the program with a complete story open, and writes it beside a JSON file
 * that says where the areas lie. Both come from the same page at the same size, so the rectangles
 * fit the picture. The panels have to be open and settled before anything is measured.
 */
import { writeFileSync } from 'node:fs'
import type { Page } from 'playwright-core'
import sharp from 'sharp'
import { manuscriptPanel } from '../tests/lib/make-manuscript'
import { launchProgram } from '../tests/lib/program'
import { openStory } from './lib/record'

const WINDOW = { width: 1440, height: 1000 }
/**
 * Relative to the working directory, so this has to run from the root of the repository.
 */
const TARGET = 'packages/content/help/documentation-assets/workspace-overview'

/** The picture of the whole window, and where in it the six areas of the help lie. */
export default async () => {
  const program = await launchProgram()
  try {
    const story = ['pilot', 'details', 'city', 'habitation', 'chapters', 'folders'] as const
    const more = ['viewpoint', 'notes', 'tag', 'map', 'dates', 'manuscript'] as const
    const page = await openStory(program, { story: [...story, ...more], open: 'Nine Bells' })
    const devtools = await program.devtools(page)
    // At a scale factor of 1 a pixel of the screenshot equals a CSS pixel, the unit in which the
    // areas are measured.
    const metrics = { ...WINDOW, deviceScaleFactor: 1, mobile: false }
    await devtools.send('Emulation.setDeviceMetricsOverride', metrics)
    await page.locator('main').getByRole('button', { name: 'Show or hide the inspector' }).click()
    await page.getByRole('button', { name: 'Open manuscript view' }).click()
    await manuscriptPanel(page).getByText('The Ship That Answered').waitFor()
    await page.waitForTimeout(2000)
    const regions = await measureAreas(page)
    writeFileSync(`${TARGET}.json`, `${JSON.stringify({ ...WINDOW, regions }, null, 2)}\n`)
    await sharp(await page.screenshot())
      .webp({ quality: 88, effort: 6 })
      .toFile(`${TARGET}.webp`)
    return 0
  } finally {
    // Runs after a failure too, so that no started program is left behind.
    await program.dispose()
  }
}

/** In the order of the help's table. */
async function measureAreas(page: Page) {
  // The assertion holds while the element is visible; a hidden one has no box, and reading its
  // sides would throw.
  const area = async (selector: string) => (await page.locator(selector).first().boundingBox())!
  const [header, sidebar, main, inspector, manuscript] = [
    await area('.shell-header'),
    await area('.sidebar-area'),
    await area('.shell-main'),
    await area('[aria-label="Inspector"]'),
    await area('.shell-manuscript'),
  ]
  const railBox = (await page.locator('.rail').boundingBox())!
  // The rail keeps its own x and width but takes its height from the sidebar. The main area is cut
  // off where the inspector begins: from x 300 to an inspector at x 1000 leaves a width of 700.
  const areas = [
    { ...railBox, y: sidebar.y, height: sidebar.height },
    sidebar,
    header,
    { ...main, width: inspector.x - main.x },
    inspector,
    manuscript,
  ]
  return areas.map(({ x, y, width, height }) => ({
    x: Math.round(x),
    y: Math.round(y),
    width: Math.round(width),
    height: Math.round(height),
  }))
}
