/*
 * Exercises imports, playlists and collections on real files and a real database in a workspace,
 * with `fetch` replaced by a made-up music library. Imported songs are addressed by their row ids,
 * which the tests expect to count up from 1 in import order. Collection tracks carry the negated
 * number of their catalog entry, so 1001 is listed and played as -1001. Many checks read the
 * folders directly, because the files on disk have to agree with the rows and lists.
 */
import { randomUUID } from 'node:crypto'
import {
  existsSync,
  readdirSync,
  readFileSync,
  renameSync,
  rmSync,
  statSync,
  writeFileSync,
} from 'node:fs'
import { join } from 'node:path'
import { getDb } from '@main/db/database'
import { insertImage, insertProject } from '@main/db/testing/rows'
import { workspacePerTest } from '@main/db/testing/workspace-per-test'
import {
  fetchFrom,
  musicLibrary,
  type PublishedFiles,
} from '@main/services/testing/published-files'
import { musicTracksTable } from '@shared/db/schemas/music'
import { afterEach, describe, expect, it, vi } from 'vitest'
import { resolveAudioUrl } from './audio-urls'
import { insertFiles } from './import-music'
import { musicFolder } from './music-folder'
import { installMusicPack } from './packs/install-pack'
import { listMusicPacks } from './packs/list-packs'
import { packPath } from './packs/pack-state'
import { removeMusicPack } from './packs/remove-pack'
import { setMusicPlaylistImage } from './playlist-covers'
import {
  createMusicPlaylist,
  listMusicPlaylists,
  removeMusicPlaylist,
  renameMusicPlaylist,
  setMusicPlaylistTracks,
} from './playlists'
import { findSongPath } from './song-files'
import { listMusicTracks, removeMusicTrack } from './tracks'

const workspace = workspacePerTest()
// Without this, the library published by one test would still answer `fetch` in the next.
afterEach(() => vi.unstubAllGlobals())

/**
 * The content defaults to the name, so songs with different names differ in hash and become
 * separate tracks.
 */
function songFile(name: string, content = name) {
  const path = join(workspace.projectPath, name)
  writeFileSync(path, content)
  return path
}
const importSongs = (...names: string[]) => insertFiles(names.map(name => songFile(name)))
const inPlaylists = (path = '') => join(musicFolder('playlists'), path)
const publish = (files: PublishedFiles) => vi.stubGlobal('fetch', fetchFrom(files))

describe('imported songs', () => {
  it('stores the same audio once, and skips what is no audio file', async () => {
    // The first two hold the same bytes and make one track. The text file, the missing file and
    // the relative path are skipped, as is the duplicate: 1 added, 4 skipped.
    const paths = [songFile('Rain.MP3', 'a'), songFile('again.mp3', 'a'), songFile('notes.txt')]
    expect(await insertFiles([...paths, '/gone.mp3', 'relative.mp3'])).toEqual({
      added: 1,
      skipped: 4,
    })
    // The title comes from the file that was imported first.
    expect(await listMusicTracks()).toMatchObject([{ title: 'Rain', available: true }])
    // One file for both, named by its hash, with the ending of `Rain.MP3` in lower case.
    expect(readdirSync(musicFolder('local'))).toEqual([
      expect.stringMatching(/^[0-9a-f]{64}\.mp3$/),
    ])
  })

  it('neither serves nor deletes a file outside the music folder', async () => {
    // The path starts with `music/local`, but normalizing it gives `larkspine-data.db`, which has
    // lost the prefix that `resolveMusicPath` asks for.
    const row = { path: 'music/local/../../larkspine-data.db', filename: 'a.mp3', title: 'a' }
    getDb().insert(musicTracksTable).values(row).run()
    expect(await resolveAudioUrl('larkspine-audio://track/1')).toBeNull()
    await removeMusicTrack(1)
    // The row can still be removed, while the database file it pointed to stays.
    expect(await listMusicTracks()).toEqual([])
    expect(existsSync(workspace.databasePath)).toBe(true)
  })

  it('settles what a crash left behind', async () => {
    await importSongs('a.mp3')
    const file = (await findSongPath(1))!
    // Looks like a removal that stopped after `stageForRemoval`: the file is set aside, but its
    // row is still there, so it has to come back.
    renameSync(file, `${file}.${randomUUID()}.removing`)
    // A staged file without a row is a removal that only lacked its last step, so it is deleted.
    writeFileSync(join(musicFolder('local'), `removed.mp3.${randomUUID()}.removing`), '')
    writeFileSync(join(musicFolder('local'), '.import-half'), '')
    expect(await listMusicTracks()).toMatchObject([{ available: true }])
    // What remains is the song that was put back; the other two files are gone.
    expect(readdirSync(musicFolder('local'))).toHaveLength(1)
  })
})

describe('playlists', () => {
  it('copies only new songs, and leaves the writer’s own files in the folder', async () => {
    await importSongs('a.mp3', 'b.mp3', 'c.mp3')
    // The slash and the colon cannot stay in a folder name, and the final dot goes too: the folder
    // is `1-a-b-c`.
    const id = await createMusicPlaylist('a/b:c.')
    await setMusicPlaylistTracks(id, [1, 2])
    // The name starts with `1-`, like the copy of song 1. Clearing by that prefix alone would
    // delete the writer's file.
    writeFileSync(inPlaylists('1-a-b-c/1-my notes.txt'), '')
    // The inode number shows later whether the file was kept or written anew under the same name.
    const { ino } = statSync(inPlaylists('1-a-b-c/2-b.mp3'))
    // Song 1 leaves, song 2 stays and song 3 joins. Its second mention adds nothing, as the final
    // list `[3]` shows.
    await setMusicPlaylistTracks(id, [3, 2, 3])
    await renameMusicPlaylist(id, 'Road')
    expect(readdirSync(inPlaylists('1-Road'))).toEqual(['1-my notes.txt', '2-b.mp3', '3-c.mp3'])
    expect(statSync(inPlaylists('1-Road/2-b.mp3')).ino).toBe(ino)
    // Removing a song from the library also takes its copy and its place in the playlist.
    await removeMusicTrack(2)
    expect(readdirSync(inPlaylists('1-Road'))).toEqual(['1-my notes.txt', '3-c.mp3'])
    expect((await listMusicPlaylists(insertProject().id)).playlists).toMatchObject([
      { name: 'Road', tracks: [3] },
    ])
  })

  it('keeps a member whose file is missing, but takes no new one', async () => {
    await importSongs('a.mp3', 'b.mp3', 'c.mp3')
    const id = await createMusicPlaylist('Road')
    await setMusicPlaylistTracks(id, [1])
    // Song 1 is a member by now and song 3 is not; both lose their files.
    for (const song of [1, 3]) rmSync((await findSongPath(song))!)
    await setMusicPlaylistTracks(id, [1, 2])
    // Songs 1 and 2 are members already, so the missing song 3 alone causes the refusal.
    await expect(setMusicPlaylistTracks(id, [1, 2, 3])).rejects.toThrow('A song is unavailable.')
  })

  it('fits long names into the file system', async () => {
    // Each of these characters takes 3 bytes in UTF-8: 83 of them and `a.mp3` make 254, just below
    // the usual limit of 255. The `1-` before a playlist copy would bring it to 256.
    await importSongs(`${'雨'.repeat(83)}a.mp3`)
    // 80 characters are 240 bytes, which leaves no room for the 46 that `stageForRemoval` appends.
    const id = await createMusicPlaylist('夜'.repeat(80))
    await setMusicPlaylistTracks(id, [1])
    await removeMusicPlaylist(id)
    // Neither the playlist's folder nor a staged remainder may be left.
    expect(readdirSync(inPlaylists())).toEqual([])
  })

  it('shows a cover only in the project that chose it', async () => {
    const [one, other] = [insertProject().id, insertProject().id]
    const image = insertImage(one).id
    const id = await createMusicPlaylist('Road')
    setMusicPlaylistImage(one, id, null, image)
    // The image belongs to the first project, so the second cannot choose it, although the
    // playlist is visible in both.
    expect(() => setMusicPlaylistImage(other, id, null, image)).toThrow('Image unavailable')
    expect((await listMusicPlaylists(one)).playlists[0]?.image_id).toBe(image)
    expect((await listMusicPlaylists(other)).playlists[0]?.image_id).toBeNull()
  })
})

describe('collections', () => {
  // Passing true lists without the network, so this shows what is on disk whatever was published
  // last.
  const installedIds = async () => (await listMusicPacks(true)).tracks.map(track => track.id)

  // The first four changes are refused when the catalog is validated, before any track is fetched.
  // The last three pass that step and fail during the download of the track.
  it.each([
    [{ file: 'tracks/../../../escape.mp3' }, 'Invalid music track in catalog.'],
    [{ id: 999 }, 'Invalid music track in catalog.'],
    [{ sourceUrl: 'file:///etc/passwd' }, 'Invalid music track in catalog.'],
    [{ id: 1002 }, 'Invalid music collection in catalog.'],
    [{ sha256: '0'.repeat(64) }, 'Checksum failed for Tune 1001.'],
    [{ sizeBytes: 8 }, 'Invalid size for Tune 1001.'],
    [{ file: 'tracks/all/gone.mp3' }, 'Could not download Tune 1001.'],
  ])('installs nothing from a bad catalog (%j)', async (changes, message) => {
    await importSongs()
    publish(musicLibrary({ night: [1001] }, undefined, changes))
    await expect(installMusicPack('night')).rejects.toThrow(message)
    // With a refused catalog the folder may not even exist, since it is created after the fetch.
    // After a failed download it exists but must be empty, without a staging folder or an
    // installed list.
    expect(existsSync(packPath('')) ? readdirSync(packPath('')) : []).toEqual([])
  })

  it('keeps shared and withdrawn tracks while a collection needs them', async () => {
    publish(musicLibrary({ night: [1001, 1002] }))
    await installMusicPack('night')
    // The new catalog no longer offers `night` or track 1001, yet both stay installed beside
    // `day`.
    publish(musicLibrary({ day: [1002, 1003] }))
    await installMusicPack('day')
    expect(await installedIds()).toEqual([-1002, -1003, -1001])
    await removeMusicPack('night')
    // Track 1002 belonged to both collections and is kept for `day`; only 1001 loses its file.
    expect(readdirSync(packPath('tracks/all'))).toEqual(['1002.mp3', '1003.mp3'])
    expect(await resolveAudioUrl('larkspine-audio://pack/-1001')).toBeNull()
    // The `track` host takes plain digits and `pack` a negative number, so a collection track
    // cannot be reached as an imported song.
    expect(await resolveAudioUrl('larkspine-audio://track/-1002')).toBeNull()
    expect(await resolveAudioUrl('larkspine-audio://pack/-1002')).toBe(
      packPath('tracks/all/1002.mp3'),
    )
    // The list lies in the same folder as the covers' paths start from, but its name is no cover
    // path.
    expect(await resolveAudioUrl('larkspine-audio://cached-cover/installed.json')).toBeNull()
  })

  it('finds a collection whose list was replaced by that of another computer', async () => {
    publish(musicLibrary({ night: [1001], nightfall: [1001], day: [1001, 1002] }))
    await installMusicPack('night')
    const fromNight = readFileSync(packPath('installed.json'))
    await installMusicPack('day')
    // Puts back the list from before `day` was installed, while the files of `day` stay on disk.
    writeFileSync(packPath('installed.json'), fromNight)
    const installed = async () =>
      (await listMusicPacks(true)).collections.filter(pack => pack.installed).map(({ id }) => id)
    // `day` is recognized although the list does not name it. `nightfall` has the same single
    // track as `night`, but must not appear as installed.
    expect(await installed()).toEqual(['night', 'day'])
    await removeMusicPack('day')
    expect(await installed()).toEqual(['night'])
  })

  it('takes song copies away with a collection, and brings them back as they are published now', async () => {
    publish(musicLibrary({ night: [1001] }))
    await installMusicPack('night')
    await setMusicPlaylistTracks(await createMusicPlaylist('Road'), [-1001])
    await removeMusicPack('night')
    // The copy has gone, but the playlist and its folder remain, so the song can return.
    expect(readdirSync(inPlaylists('1-Road'))).toEqual([])
    // The same track with other content, and so with another hash.
    publish(musicLibrary({ night: [1001] }, () => 'remastered'))
    await installMusicPack('night')
    // The name is the id -1001, a hyphen and the file name `1001.mp3`.
    expect(readFileSync(inPlaylists('1-Road/-1001-1001.mp3'), 'utf8')).toBe('remastered')
  })

  it('reports a damaged list, and never overwrites it', async () => {
    publish(musicLibrary({ night: [1001] }))
    await installMusicPack('night')
    // JSON that breaks off in the middle, as after an incomplete write.
    writeFileSync(packPath('installed.json'), '{"manifest":')
    expect((await listMusicPacks(true)).error).toContain('damaged')
    await expect(removeMusicPack('night')).rejects.toThrow('damaged')
    // Installing is the way out: the unreadable list is kept under a `.damaged-` name and a new
    // one takes its place.
    await installMusicPack('night')
    expect(readdirSync(packPath(''))).toContainEqual(expect.stringContaining('.damaged-'))
  })

  it('lists what is installed when the catalog cannot be fetched', async () => {
    publish(musicLibrary({ night: [1001] }))
    await installMusicPack('night')
    // An empty library answers every request with 404, the catalog's included.
    publish({})
    expect(await listMusicPacks(false)).toMatchObject({
      collections: [{ id: 'night', installed: true }],
      error: 'Music catalog unavailable (HTTP 404).',
    })
  })
})
