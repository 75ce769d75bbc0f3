import { renameSync } from 'node:fs'
import { getDb, getSqliteConnection } from '@main/db/database'
import { insertImage } from '@main/db/testing/rows'
import { musicPlaylistsTable } from '@shared/db/schemas/music'
import { blankMap } from '@shared/maps/blank-map'
import { describe, expect, it } from 'vitest'
import { publishWorkspaceSnapshot } from '../publish/publish-pass'
import { adoptPreparedSnapshot } from '../pull/install-snapshot'
import { addChapter, listChapters, query, writeChapter } from '../testing/chapters'
import { publish, pull, snapshotFile } from '../testing/computers'
import { syncedPairPerTest } from '../testing/synced-pair'

const { on, diverge, expectBoatToFollow } = syncedPairPerTest()

const run = (sql: string, ...values: unknown[]) =>
  getSqliteConnection()
    .prepare(sql)
    .run(...values)

const setModules = (modules: object) =>
  run('UPDATE projects SET feature_flags = ? WHERE id = 1', JSON.stringify(modules))

/** Settings of which the database has a row only once one of them was changed. */
const setView = (column: string) =>
  run(`INSERT INTO editor_view_preferences (project_id, ${column}) VALUES (1, 1)
    ON CONFLICT (project_id) DO UPDATE SET ${column} = 1`)

const makeTheme = (name: string) =>
  run(
    "INSERT INTO custom_themes (uuid, name, slug, tokens) VALUES (?, ?, 'fog', '{}')",
    ...[name, name],
  )

it('takes over what was only set or looked at, whichever computer adds a chapter', async () => {
  const showPicture = (url: string) => {
    const { id } = insertImage(1, { url })
    run('UPDATE projects SET graph_image_id = ? WHERE id = 1', id)
    run("INSERT INTO library_canvas_images (uuid, image_id) VALUES ('wall', ?)", id)
  }
  const onBoat = () => {
    showPicture('boat')
    run("UPDATE projects SET color = 'red', library_position = 3, target_rorar_length = 80000")
    setModules({ kanban: true })
    setView('segment_typewriter_mode')
    makeTheme('Boat’s fog')
  }
  const onAttic = async () => {
    insertImage(1, { url: 'attic' })
    setModules({ music: false })
    setView('segment_dim_mode')
    makeTheme('Attic’s fog')
    await addChapter('Slack')
  }
  expect(await diverge(onBoat, onAttic)).toMatchObject({ status: 'installed' })
  await expectBoatToFollow()
  for (const name of ['Boat', 'Attic']) {
    on(name)
    expect(listChapters()).toEqual(['Ebb', 'Flood', 'Slack'])
    const shown = 'SELECT url FROM images JOIN projects ON graph_image_id = images.id'
    expect(query(shown)).toEqual(['boat'])
    const onTheWall = 'SELECT url FROM images JOIN library_canvas_images ON image_id = images.id'
    expect(query(onTheWall)).toEqual(['boat'])
    const book = "SELECT color || library_position || ' ' || target_rorar_length FROM projects"
    expect(query(book)).toEqual(['red3 80000'])
    const [modules] = query<string>('SELECT feature_flags FROM projects')
    expect(JSON.parse(modules!)).toEqual({ kanban: true, music: false })
    const themes = "SELECT name || ': ' || slug FROM custom_themes ORDER BY name"
    expect(query(themes)).toEqual(['Attic’s fog: fog', 'Boat’s fog: fog-2'])
    const modes = 'segment_typewriter_mode + segment_dim_mode'
    expect(query(`SELECT ${modes} FROM editor_view_preferences`)).toEqual([2])
  }
})

it('takes over the playlists that both computers made, each with its songs', async () => {
  const addSong = (title: string) =>
    run('INSERT INTO music_tracks (path, filename, title) VALUES (?, ?, ?)', title, title, title)
      .lastInsertRowid
  const addToPlaylist = (playlist: unknown, ...songs: readonly unknown[]) => {
    for (const [at, song] of songs.entries())
      run('INSERT OR IGNORE INTO music_playlist_tracks VALUES (?, ?, ?)', playlist, song, at)
  }
  const makePlaylist = async (name: string, ...songs: readonly unknown[]) => {
    const { id } = getDb().insert(musicPlaylistsTable).values({ name }).returning().get()
    addToPlaylist(id, ...songs)
  }
  await makePlaylist('Evenings', addSong('Dusk'))
  await publishWorkspaceSnapshot()
  on('Boat')
  await pull()
  const ofCollection = -1001
  const onBoat = () => makePlaylist('Rain', addSong('Drizzle'), ofCollection)
  const onAttic = async () => {
    await makePlaylist('Sun', addSong('Noon'))
    addToPlaylist(1, 1, 2)
    run("UPDATE music_playlists SET name = 'Nights' WHERE id = 1")
    await addChapter('Slack')
  }
  expect(await diverge(onBoat, onAttic)).toMatchObject({ status: 'installed' })
  await expectBoatToFollow()
  const songs = query(`SELECT name || ': ' || coalesce(title, track_id) FROM music_playlists
    JOIN music_playlist_tracks ON playlist_id = music_playlists.id
    LEFT JOIN music_tracks ON music_tracks.id = track_id ORDER BY name, position`)
  expect(songs).toEqual([
    'Nights: Dusk',
    'Nights: Noon',
    'Rain: Drizzle',
    'Rain: -1001',
    'Sun: Noon',
  ])
})

it('takes over what was made since an update, when the version that both know is from before it', async () => {
  const makePlaylist = (name: string) => getDb().insert(musicPlaylistsTable).values({ name }).run()
  const update = () => {
    run('ALTER TABLE music_playlists ADD uuid text')
    run("UPDATE music_playlists SET uuid = id || '-' || hex(name)")
  }
  makePlaylist('Evenings')
  run('DROP INDEX music_playlists_uuid_unique')
  run('ALTER TABLE music_playlists DROP COLUMN uuid')
  await publishWorkspaceSnapshot()
  on('Boat')
  await pull()
  update()
  on('Attic')
  update()
  const onAttic = async () => {
    makePlaylist('Sun')
    await addChapter('Slack')
  }
  expect(await diverge(() => makePlaylist('Rain'), onAttic)).toMatchObject({ status: 'installed' })
  await expectBoatToFollow()
  expect(query('SELECT name FROM music_playlists ORDER BY name')).toEqual([
    'Evenings',
    'Rain',
    'Sun',
  ])
})

it('merges with a computer that has yet to be updated, and has a playlist of its own', async () => {
  run('DROP INDEX music_playlists_uuid_unique')
  run('ALTER TABLE music_playlists DROP COLUMN uuid')
  await publishWorkspaceSnapshot()
  on('Boat')
  await pull()
  const onBoat = () => {
    run("INSERT INTO music_playlists (name) VALUES ('Rain')")
    run('INSERT INTO music_playlist_tracks VALUES (1, -1001, 0)')
  }
  const onAttic = async () => {
    run('ALTER TABLE music_playlists ADD uuid text')
    await addChapter('Slack')
  }
  expect(await diverge(onBoat, onAttic)).toMatchObject({ status: 'installed' })
})

it('leaves a book where it is when its new shelf is gone here', async () => {
  run("INSERT INTO shelves (uuid, name) VALUES ('oak', 'Oak')")
  await publishWorkspaceSnapshot()
  on('Boat')
  await pull()
  const onBoat = () => run('UPDATE projects SET shelf_id = 1')
  const onAttic = () => run('DELETE FROM shelves')
  expect(await diverge(onBoat, onAttic)).toMatchObject({ status: 'installed' })
  await expectBoatToFollow()
  expect(query('SELECT shelf_id FROM projects')).toEqual([null])
})

it('takes over a setting that was reset, and keeps one that both changed as it is here', async () => {
  const hide = (section: string, visible = 0) =>
    run(
      'INSERT INTO concept_sidebar_visibility (project_id, section, visible) VALUES (1, ?, ?)',
      ...[section, visible],
    )
  hide('image')
  hide('names')
  await publishWorkspaceSnapshot()
  on('Boat')
  await pull()
  const onBoat = () => {
    run('DELETE FROM concept_sidebar_visibility')
    hide('type')
  }
  const onAttic = async () => {
    run("UPDATE concept_sidebar_visibility SET visible = 1 WHERE section = 'names'")
    await addChapter('Slack')
  }
  expect(await diverge(onBoat, onAttic)).toMatchObject({ status: 'installed' })
  await expectBoatToFollow()
  const sections = 'SELECT section || visible FROM concept_sidebar_visibility ORDER BY section'
  expect(query(sections)).toEqual(['names1', 'type0'])
})

it('keeps the newest choices after both computers merged at the same time', async () => {
  setModules({ kanban: true })
  await publish()
  on('Boat')
  setModules({ music: false })
  await publish()
  const onBoat = await pull({ installs: false })
  on('Attic')
  await pull()
  on('Boat')
  if (onBoat.status !== 'ready') throw new Error(onBoat.status)
  await adoptPreparedSnapshot(onBoat.prepared)

  on('Attic')
  setModules({ kanban: false, music: false })
  await publish()
  on('Boat')
  setModules({ kanban: true, music: true })
  for (const name of ['Boat', 'Attic']) {
    on(name)
    await pull()
    const [modules] = query<string>('SELECT feature_flags FROM projects')
    expect(JSON.parse(modules!)).toEqual({ kanban: false, music: true })
  }
})

it('waits for the snapshot in which both knew a setting, rather than go back to it', async () => {
  const zoom = (value: number) => run('UPDATE projects SET library_position = ?', value)
  on('Cabin')
  await pull()
  await writeChapter('Flood', 'a: From the cabin.')
  await publish()
  zoom(1)
  const bothKnow = snapshotFile('Cabin', `${(await publish()).id}.json`)
  on('Boat')
  await pull()
  await addChapter('Slack')
  await publish()
  on('Attic')
  await pull()
  on('Cabin')
  zoom(2)
  await publish()

  on('Attic')
  renameSync(bothKnow, `${bothKnow}.late`)
  expect(await pull()).toMatchObject({ status: 'arriving' })
  renameSync(`${bothKnow}.late`, bothKnow)
  expect(await pull()).toMatchObject({ status: 'installed' })
  expect(query('SELECT library_position FROM projects')).toEqual([2])
})

describe('a map', () => {
  type StoredMap = Partial<ReturnType<typeof blankMap>>
  const storeMap = (map: object) =>
    run(
      `INSERT INTO maps (uuid, project_id, name, editor_state) VALUES ('map', 1, 'Coast', ?)
      ON CONFLICT (uuid) DO UPDATE SET editor_state = excluded.editor_state`,
      JSON.stringify(map),
    )
  const readMap = (): StoredMap => JSON.parse(query<string>('SELECT editor_state FROM maps')[0]!)
  const shareMap = async (map: object) => {
    storeMap(map)
    await publishWorkspaceSnapshot()
    on('Boat')
    await pull()
  }
  const view = { zoom: 2, panX: 40, panY: 0 }
  const draw = (element: 'icons' | 'regions') => () => {
    const whole = { ...blankMap(), ...readMap() }
    storeMap({ ...whole, layers: { ...whole.layers, [element]: [{ id: 'new' }] } })
  }

  it('can be looked at on one computer while the other draws on it', async () => {
    await shareMap(blankMap())
    const lookAround = () => {
      const { display, ...map } = blankMap()
      const visibility = { ...display.visibility, text: false }
      storeMap({ ...map, view, display: { ...display, visibility, regionsAboveSprites: false } })
    }
    expect(await diverge(lookAround, draw('icons'))).toMatchObject({ status: 'installed' })
    await expectBoatToFollow()
    expect(readMap()).toMatchObject({
      view,
      display: { visibility: { text: false, regions: true }, regionsAboveSprites: false },
      layers: { icons: [{ id: 'new' }] },
    })
  })

  it('can be looked at for the first time, which writes out all that it lacked', async () => {
    await shareMap({ version: 1, canvas: { width: 1600, height: 1200 } })
    const onBoat = () => storeMap({ ...blankMap(), view })
    expect(await diverge(onBoat, () => addChapter('Slack'))).toMatchObject({ status: 'installed' })
    await expectBoatToFollow()
    expect(readMap()).toMatchObject({ view })
  })

  it('is for the writer to choose when both drew on it', async () => {
    await shareMap(blankMap())
    expect(await diverge(draw('regions'), draw('icons'))).toMatchObject({ status: 'diverged' })
  })
})
