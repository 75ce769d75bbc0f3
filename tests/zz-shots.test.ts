/*
 * Walks one browser page through the settings and saves a picture of each stop under
 * `/tmp/settings`. Sample records are created first, so that later lists have something to show.
 * Serious accessibility faults are printed beside the picture's name and do not fail the run; a
 * step that throws or times out does. The steps share one page and depend on their order.
 */
import { it } from 'vitest'
import { openSampleBook } from './lib/sample-book'
import { openSettings, chooseFiles } from './lib/settings'
import { findSeriousFaults } from './lib/accessibility'
it('shots', async () => {
  const { page } = await openSampleBook('/settings/studio')
  page.setDefaultTimeout(15000)
  // The pause lets late rendering settle before the picture; the printed faults are cut to 900
  // characters.
  const shot = async (n: string) => { await page.waitForTimeout(900); await page.screenshot({ path: `/tmp/settings/s-${n}.png` }); const f = await findSeriousFaults(page); if (f.length) console.log(n, JSON.stringify(f).slice(0, 900)) }
  // Lengths grow with `n` to strain the layout: for 3 the preview has 9 lines, the address 27
  // `long/` parts, and the link a note, which 1 and 2 leave empty.
  await page.evaluate(async () => { for (const n of [1,2,3,4]) { await window.api.createProjectBlock({ projectId: 1, name: 'Letter of the queen '.repeat(n), contentJson: {type:'doc',content:[{type:'paragraph',content:[{type:'text',text:'Dear sir'}]}]}, previewText: 'Dear sir, it is with regret.\n'.repeat(n*n) }); await window.api.createExternalLink({projectId:1,url:'https://tides.example/'+'long/'.repeat(n*n*3),title:'Tide tables '.repeat(n*n),note:n>2?'Check the spring tides':''}) }; console.error('Something failed') })
  await page.getByTestId('theme-preview').waitFor(); await shot('studio')
  await page.getByText('All colours').click(); await page.getByText('Your own fonts').scrollIntoViewIfNeeded(); await shot('studio2')
  for (const s of ['modules','commands','blocks','external-links','debug','licenses','support-larkspine','help']) { await openSettings(page, s); await shot(s) 
    if (s==='blocks') { await page.getByRole('article').first().click(); await shot('blocks2'); await page.getByRole('button',{name:'Cancel'}).click() } }
  // A real `.docx` is a zip archive, so `x` stands for an unreadable file beside a good one.
  await openSettings(page, 'import'); await chooseFiles(page.getByText('Choose files'), { 'a.md': '# Book\n\n## One\n\ntext\n\n## Two\n\nmore', 'b.docx': 'x' }); await shot('import')
  await openSettings(page, 'editor-appearance'); await page.getByTestId('editor-appearance-typography').click(); await shot('ed')
  await page.keyboard.press('Escape')
  // Local storage outlives the reload, so the pictures from here on start from the dark setting.
  await page.evaluate(() => { localStorage.setItem('globalThemeAppearance', JSON.stringify({mode:'dark',lightTheme:'beta',darkTheme:'beta-dark'})); }); await page.reload()
  await openSettings(page, 'editor-appearance-concept'); await page.getByTestId('studio-concept-background-image-menu').click(); await page.getByTestId('studio-concept-background-image-select').click(); await shot('ed2')
  await page.getByRole('dialog').locator('img').first().click(); await shot('ed3')
  await page.keyboard.press('Escape'); await page.getByTestId('studio-concept-background-image-menu').click(); await shot('ed4'); await page.keyboard.press('Escape')
  await openSettings(page, 'studio'); await page.getByText('All colours').click(); await shot('dark')
})
