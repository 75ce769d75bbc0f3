import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { findBrowser } from '../../packages/desktop-shell/src/browser/find-browser.mjs'
import { projectFolder } from './run.mjs'

/** The pages' own configuration, for the pages that only developers see. */
async function showcaseConfig(outDir) {
  const { loadConfigFromFile } = await import('vite')
  const file = join(projectFolder, 'vite.config.ts')
  const { config } = await loadConfigFromFile({ command: 'build', mode: 'production' }, file)
  return {
    ...config,
    configFile: false,
    logLevel: 'error',
    build: {
      ...config.build,
      outDir,
      rolldownOptions: {
        input: ['index', 'editor'].map(name => join(config.root, 'showcase', `${name}.html`)),
      },
    },
  }
}

const addressOf = server => `${server.resolvedUrls.local[0]}showcase/index.html`

/** The showcase as a developer wants it: changed code shows at once. */
export async function serveLiveShowcase() {
  const { createServer } = await import('vite')
  const server = await createServer(await showcaseConfig())
  await server.listen()
  return addressOf(server)
}

/** The showcase built and open in a browser that nobody sees. */
export async function openShowcase() {
  const folder = mkdtempSync(join(tmpdir(), 'larkspine-showcase-'))
  const [{ build, preview }, { chromium }, config] = await Promise.all([
    import('vite'),
    import('playwright-core'),
    showcaseConfig(folder),
  ])
  await build(config)
  const server = await preview({ ...config, preview: { port: 0 } })
  const browser = await chromium.launch({ executablePath: findBrowser() })
  return {
    async openPage(theme) {
      const page = await browser.newPage({ viewport: { width: 1600, height: 900 } })
      page.setDefaultTimeout(120_000) // on a busy machine the pickers alone may take half a minute
      await page.goto(`${addressOf(server)}?theme=${theme}`)
      await page.waitForLoadState('networkidle') // icons come by and by
      // the picker comes last of all, and moves what is in the columns beside it
      await page.getByPlaceholder('Search icons').waitFor()
      await page.evaluate(() => document.fonts.ready)
      return page
    },
    async close() {
      await browser.close()
      await server.close()
      rmSync(folder, { recursive: true, force: true })
    },
  }
}

const pseudoClasses = {
  hover: ['hover'],
  'focus-visible': ['focus', 'focus-visible'],
  active: ['hover', 'active'],
}

/** Holds the marked specimens in states that need a pointer or a keyboard. */
export async function holdStates(page) {
  const session = await page.context().newCDPSession(page)
  await session.send('DOM.enable')
  await session.send('CSS.enable')
  const { root } = await session.send('DOM.getDocument')
  for (const [state, forcedPseudoClasses] of Object.entries(pseudoClasses)) {
    const selector = `[data-held="${state}"]`
    const { nodeIds } = await session.send('DOM.querySelectorAll', {
      nodeId: root.nodeId,
      selector,
    })
    for (const nodeId of nodeIds) {
      await session.send('CSS.forcePseudoState', { nodeId, forcedPseudoClasses })
    }
  }
}

/** Takes a picture of the whole showcase in each theme. */
export async function photographShowcase(folder, themes) {
  const showcase = await openShowcase()
  try {
    for (const theme of themes) {
      const page = await showcase.openPage(theme)
      await holdStates(page)
      const height = await page.locator('main').evaluate(main => main.scrollHeight)
      await page.setViewportSize({ width: 1600, height })
      await page.screenshot({ path: join(folder, `${theme}.png`), animations: 'disabled' })
      await page.close()
    }
  } finally {
    await showcase.close()
  }
}
