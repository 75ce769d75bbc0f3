/*
 * Serves the gallery page through vite, either live from the sources or built first and then
 * previewed. Both ways share one configuration and give back the page's address.
 */
import { join } from 'node:path'
import { aliases } from './aliases.mjs'
import { projectFolder } from './run.mjs'

async function galleryConfig() {
  const [{ default: react }, { default: tailwind }] = await Promise.all([
    import('@vitejs/plugin-react'),
    import('@tailwindcss/vite'),
  ])
  const root = join(projectFolder, 'renderer')
  return {
    configFile: false,
    root,
    logLevel: 'warn',
    plugins: [react(), tailwind()],
    resolve: { alias: aliases },
    build: {
      outDir: join(projectFolder, 'dist', 'gallery'),
      emptyOutDir: true,
      rolldownOptions: { input: join(root, 'gallery', 'index.html') },
    },
  }
}

/**
 * The addresses exist only once the server listens. The path fits both ways, as the build keeps
 * gallery/index.html below its root.
 */
const pageOf = server => `${server.resolvedUrls.local[0]}gallery/index.html`

/** The gallery as a developer wants it: changed code shows at once. */
export async function serveLiveGallery() {
  const { createServer } = await import('vite')
  const server = await createServer(await galleryConfig())
  await server.listen()
  return pageOf(server)
}

/** The gallery as a photographer wants it: built, whole and at rest. */
export async function serveBuiltGallery() {
  const { build, preview } = await import('vite')
  const config = await galleryConfig()
  await build(config)
  // Serves what the build has just written to outDir, so it must come second. Port 0 lets the
  // system pick a free one.
  const server = await preview({ ...config, preview: { port: 0 } })
  return { page: pageOf(server), close: () => server.close() }
}
