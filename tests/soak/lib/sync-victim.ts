import { switchTo } from '@main/sync/testing/computers'
import { withFault } from './file-faults'
import { type SceneName, scenes } from './sync-scenes'

/** Plays one scene in a process of its own, which ends in the middle of it. */
const [folder = '', scene, at] = process.argv.slice(2)

switchTo(folder)
await withFault({ at: Number(at), kind: 'kills' }, scenes[scene as SceneName].play)
process.exit()
