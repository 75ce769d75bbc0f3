import { expect, test } from 'vitest'
import { openFilledBook } from '../bench/lib/filled-book'
import { startProgram } from './lib/start-program'

const FIVE_THOUSAND_IMAGES = `
  UPDATE images SET deleted_at = 1;
  INSERT INTO images (project_id, name, url, thumbnail_url, file_name, file_size, width, height)
  SELECT 1, 'Picture ' || n, 'uploaded-image://' || n, 'uploaded-image://' || n, n || '.png', 512,
    600, CASE n % 2 WHEN 0 THEN 900 ELSE 450 END
  FROM numbers;`

test('a large gallery mounts what is scrolled to, keeps its filter, renames and deletes', async () => {
  const program = await startProgram()
  let page = await openFilledBook(program, '/gallery', FIVE_THOUSAND_IMAGES)
  const scroller = page.getByTestId('gallery-scroll-container')
  const tiles = () => scroller.getByRole('button').count()
  await page.getByRole('heading', { name: 'All images (5000)' }).waitFor()
  await expect.poll(tiles).toBe(24)
  await scroller.evaluate(element => element.scrollTo(0, element.scrollHeight))
  await expect.poll(tiles).toBe(48)

  await page.getByRole('button', { name: 'Filter portrait images' }).click()
  await expect.poll(tiles).toBe(24)
  await page.getByRole('textbox', { name: 'Search images' }).fill('ture 499')
  await page.getByRole('heading', { name: 'Filtered images (5 of 5000)' }).waitFor()
  await program.closeWindow()
  await program.start()
  page = await program.mainPage()

  await page.getByRole('button', { name: 'Picture 4990' }).click()
  await page.getByText('0.50 KB').waitFor()
  await page.getByRole('textbox', { name: 'Image name' }).fill('Lighthouse')
  await page.keyboard.press('Enter')
  await page.getByRole('dialog', { name: 'Lighthouse' }).getByText('Delete').click()
  await page.getByRole('alertdialog').getByRole('button', { name: 'Delete' }).click()
  await page.getByRole('heading', { name: 'Filtered images (4 of 4999)' }).waitFor()
})
