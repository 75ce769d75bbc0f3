import { createShell } from '@desktop-shell'

/** The least that the shell can show: one window with one word, and nothing behind it. */
const [userDataFolder = '', pagesFolder = '', bridgeScript = ''] = process.argv.slice(2)
const shell = createShell({ name: 'Blank', userDataFolder, pagesFolder, bridgeScript })

await shell.start()
const { page } = await shell.openWindow({ bounds: { width: 1600, height: 900 } })
page.on('firstPaint', () => console.log('first paint'))
shell.on('allWindowsClosed', () => shell.quit())
await page.load('index.html')
