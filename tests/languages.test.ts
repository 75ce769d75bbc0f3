/*
 * Imports one segment per language into a new project, opens each in a tab, and takes them one by
 * one through the same checks, from the lang attribute and spelling to export, hyphenation, search
 * and name suggestions. The rows supply both the input and the expected results. A row's language
 * code is also its segment's name, by which the loop finds the tab and the search result. Typing
 * comes last in each round, since it changes the text that the earlier steps look for.
 */
import { readFileSync } from 'node:fs'
import { loadHyphenator } from '@pages/foundation/texts/hyphenation'
import { SOFT_HYPHEN } from '@shared/typography/soft-hyphen'
import { expect, onTestFinished, test } from 'vitest'
import { makeExportFolder } from './lib/exported-files'
import { press, write } from './lib/keyboard'
import { PATIENTLY } from './lib/open-book'
import { openTabs } from './lib/sample-project'
import { startProgram } from './lib/start-program'

/** A text, a person in it, what is typed for that name, and a word with its hyphens. */
const rows = [
  {
    language: 'en-GB',
    text: 'The rain had stopped, but she did not recieve an answer. The bell was rung by Mara.',
    person: 'Mara',
    typed: ' mara',
    hyphenated: 'un|der|stand|ing',
  },
  {
    language: 'de',
    text: 'Der Regen hatte aufgehört, aber die Schiffsglocke schlug noch. An der Tür stand Jürgen.',
    person: 'Jürgen',
    typed: ' jurgen',
    hyphenated: 'Schiffs|glo|cke',
  },
  {
    language: 'fr',
    text: 'La pluie avait cessé, mais la rue était encore mouillée. Devant la porte, il vit Élise.',
    person: 'Élise',
    typed: ' elise',
    hyphenated: 'com|pré|hen|sion',
  },
  {
    language: 'pl',
    text: 'Deszcz ustał, ale ulica była jeszcze mokra. Przy drzwiach stał Łukasz i trzymał list.',
    person: 'Łukasz',
    typed: ' lukasz',
    hyphenated: 'nie|spo|koj|nych',
  },
  {
    language: 'tr',
    text: 'Yağmur dinmişti ama sokak hâlâ ıslaktı. Kapıda İrem vardı ve elinde bir mektup tutuyordu.',
    person: 'İrem',
    typed: ' irem',
    hyphenated: 'pen|ce|re|ler|den',
  },
  {
    language: 'vi',
    text: 'Mưa đã tạnh nhưng con đường vẫn còn ướt. Một ông già đứng ở cửa với Đức.',
    person: 'Đức',
    typed: ' duc',
    hyphenated: 'understanding',
  },
  {
    language: 'he',
    text: 'הגשם פסק, אבל הרחוב עוד היה רטוב. ליד הדלת עמד דוד.',
    person: 'דוד',
    typed: ' דוד',
    hyphenated: 'understanding',
  },
  {
    language: 'fa',
    text: 'باران بند آمده بود، اما کوچه هنوز خیس بود و او می‌لرزید. کنار در مریم ایستاده بود.',
    person: 'مریم',
    typed: ' مریم',
    hyphenated: 'understanding',
  },
  {
    language: 'hi',
    text: 'बारिश रुक गई थी, पर गली अब भी भीगी हुई थी। दरवाज़े पर मीरा खड़ी थी।',
    person: 'मीरा',
    typed: ' मीरा',
    hyphenated: 'understanding',
  },
  {
    language: 'ja',
    text: '雨は止んでいたが、通りはまだ濡れていた。扉のそばに花子が立っていた。',
    person: '花子',
    typed: '男は花子',
    hyphenated: 'understanding',
  },
] as const

test('each text is judged, set, found and linked by its own language', async () => {
  const { environment, exported, remove } = makeExportFolder()
  onTestFinished(remove)
  const program = await startProgram({ environment })
  const page = await program.mainPage()
  await page.getByRole('heading', { level: 1 }).waitFor()
  // The callback runs in the page and can't reach this module's variables, so the rows go in as an
  // argument and the ids come back as the result.
  const { uuid, projectId, ids } = await page.evaluate(async rows => {
    const { id: projectId, uuid } = await window.api.createProject(null)
    await window.api.updateProject({ id: projectId, feature_flags: { harper: true } })
    localStorage.setItem('currentProjectId', String(projectId))
    localStorage.setItem('segment-sidebar-open', 'true')
    const ids: number[] = []
    for (const { language: name, text, person } of rows) {
      // The name has to exist as a concept before it can be suggested while typing further down.
      await window.api.createConcept(projectId, null, person)
      const content = [{ type: 'paragraph', content: [{ type: 'text', text }] }]
      const description = { type: 'doc', content } as const
      // The import is given no language of its own: the code goes in only as the name, beside the
      // text.
      ids.push((await window.api.importSegment({ projectId, name, description })).id)
    }
    return { uuid, projectId, ids }
  }, rows)
  await openTabs(
    page,
    uuid,
    ids.map(id => `/segments/${id}`),
  )
  await page.getByRole('tab', { name: 'Words' }).click()
  const editor = page.locator('.tiptap')
  // The highlight registry holds ranges, and String turns each into the text it covers. Before
  // anything is registered the list is empty.
  const underlined = () =>
    page.evaluate(() => [...(CSS.highlights.get('misspelled') ?? [])].map(String))

  for (const { language, text, person, typed, hyphenated } of rows) {
    const isEnglish = language === 'en-GB'
    await page.getByRole('button', { name: `Open tab ${language}` }).click()
    await editor.getByText(text).waitFor()
    // The editor is shared by the tabs, so the text is awaited first and then the language that
    // belongs to it.
    await expect.poll(() => editor.getAttribute('lang'), PATIENTLY).toBe(language)
    // Only the English row has a planted mistake, "recieve". Elsewhere an empty list shows that
    // foreign words aren't underlined as English ones.
    await expect.poll(underlined, PATIENTLY).toEqual(isEnglish ? ['recieve'] : [])
    const grammar = page.locator('[data-harper-state]')
    const state = isEnglish ? 'ready' : 'unsupported'
    await expect.poll(() => grammar.getAttribute('data-harper-state'), PATIENTLY).toBe(state)
    await page.getByText('Paragraph Density').waitFor()
    // Number turns the flag into a count: one grade for English, none for the other languages.
    expect(await page.getByText(/· grade/).count()).toBe(Number(isEnglish))
    const checked = page.getByRole('button', { name: 'Spellcheck language' })
    expect((await checked.textContent())?.includes('not checked')).toBe(!isEnglish)

    const file = await exported(async () => {
      await page.getByRole('button', { name: 'Editor settings' }).click()
      await page.getByRole('button', { name: 'Export as HTML' }).click()
      await page.keyboard.press('Escape')
    })
    expect(readFileSync(file, 'utf8')).toContain(`<html lang="${language}">`)
    const { hyphenateText } = await loadHyphenator(language)
    // The bars stand for soft hyphens. "un|der|stand|ing" goes in as "understanding" and must come
    // back with breaks in the same three places. Rows that expect "understanding" without bars
    // show that the word stays whole in their language.
    expect(hyphenateText(hyphenated.replaceAll('|', '')).replaceAll(SOFT_HYPHEN, '|')).toBe(
      hyphenated,
    )

    const found = await page.evaluate(
      ([projectId, person]) => window.api.globalSearch(projectId, person),
      [projectId, person] as const,
    )
    // The name stands in the segment's text and not in its title, so finding the language code
    // here means that the text itself was searched.
    expect(found.map(({ name }) => name)).toContain(language)

    await editor.locator('p').last().click()
    await page.keyboard.press('Control+End')
    // Most names are typed in small letters and without their accents, as " jurgen" for Jürgen,
    // and must still bring up the suggestion. The Japanese row has no space before the name, only
    // other characters.
    await page.keyboard.type(typed, { delay: 60 })
    await page.locator('.inline-suggestion').waitFor()
    await page.keyboard.press('Tab')
    // The imported text holds the name as plain letters, so the one mention can only come from the
    // Tab.
    await expect.poll(() => editor.locator('.mention').count()).toBe(1)

    // against the direction of the text, the caret passes the name
    const back = language === 'he' || language === 'fa' ? 'ArrowRight' : 'ArrowLeft'
    await press(page, back, back, back, back)
    await write(page, '!')
    // The paragraph already has the name in its imported text, so only what follows the
    // exclamation mark counts. Had the caret moved the wrong way, the mark would stand behind the
    // mention and the slice would lack the name.
    const end = await editor.locator('p').last().textContent()
    expect(end?.slice(end.indexOf('!'))).toContain(person)
  }
}, 300_000)
