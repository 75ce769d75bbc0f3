/*
 * Fills a book with five thousand images by SQL and leads one gallery through scrolling,
 * filtering, a restart of the program, renaming and deletion. The steps build on each other: the
 * filter and search set before the restart decide the counts checked after it.
 */
import { expect, test } from 'vitest'
import { openFilledBook } from '../bench/lib/filled-book'
import { startProgram } from './lib/start-program'

/**
 * Images already there are marked as deleted, so that exactly the new ones count. Even numbers are
 * portraits, 600 by 900, odd ones 600 by 450. Picture 4990 is used twice, by a segment and as the
 * background of the graph.
 */
const FIVE_THOUSAND_IMAGES = `
  UPDATE images SET deleted_at = 1;
  INSERT INTO images (project_id, name, url, thumbnail_url, file_name, file_size, width, height)
  SELECT 1, 'Picture ' || n, 'uploaded-image://' || n, 'uploaded-image://' || n, n || '.png', 512,
    600, CASE n % 2 WHEN 0 THEN 900 ELSE 450 END
  FROM numbers;
  INSERT INTO entity_links (project_id, source_type, source_id, target_type, target_id, occurrence_count)
  SELECT 1, 'segment', (SELECT min(id) FROM segments), 'image', id, 1
  FROM images WHERE name = 'Picture 4990';
  UPDATE projects SET graph_image_id = (SELECT id FROM images WHERE name = 'Picture 4990');`

test('a large gallery mounts what is scrolled to, keeps its filter, renames and deletes', async () => {
  const program = await startProgram()
  let page = await openFilledBook(program, '/gallery', FIVE_THOUSAND_IMAGES)
  const scroller = page.getByTestId('gallery-scroll-container')
  const tiles = () => scroller.getByRole('button').count()
  await page.getByRole('heading', { name: 'All images (5000)' }).waitFor()
  await expect.poll(tiles).toBe(24)
  await scroller.evaluate(element => element.scrollTo(0, element.scrollHeight))
  await expect.poll(tiles).toBe(48)

  const portraits = page.getByRole('button', { name: 'Filter portrait images' })
  const place = await portraits.boundingBox()
  await portraits.click()
  await expect.poll(tiles).toBe(24)
  // a second press takes the filter back, if the button is still under the pointer
  expect(await portraits.boundingBox()).toEqual(place)
  // The words fit 499 and 4990 to 4999. The portrait filter leaves the even ones: 4990, 4992,
  // 4994, 4996 and 4998.
  await page.getByRole('textbox', { name: 'Search images' }).fill('ture 499')
  await page.getByRole('heading', { name: 'Filtered images (5 of 5000)' }).waitFor()
  await program.closeWindow()
  await program.start()
  // The earlier page went with its window, so locators made from it are of no use from here on.
  page = await program.mainPage()

  await page.getByRole('button', { name: 'Picture 4990' }).click()
  await page.getByText('0.50 KB').waitFor()
  await page.getByRole('textbox', { name: 'Image name' }).fill('Lighthouse')
  await page.keyboard.press('Enter')
  const details = page.getByRole('dialog', { name: 'Lighthouse' })
  await details.getByText('Used in workspace - 2').waitFor()
  await details.getByText('Delete').click()
  // the graph loses its background, the text keeps its picture
  const question = page.getByRole('alertdialog')
  await question.getByText('1 place will lose it. Texts keep it.').waitFor()
  await question.getByRole('button', { name: 'Delete' }).click()
  await page.getByRole('heading', { name: 'Filtered images (4 of 4999)' }).waitFor()
  // its tile took the focus with it
  await expect.poll(() => page.locator(':focus').count()).toBe(1)
})
