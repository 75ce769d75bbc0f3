import { openWorkspaceIn, type SceneName, scenes, writeOn } from './backup-scenes'
import { withFault } from './file-faults'

/** Plays one scene in a process of its own, which ends in the middle of it. */
const [folder = '', scene, at] = process.argv.slice(2)

openWorkspaceIn(folder)
await writeOn(Number(at) % 2 === 1)
await withFault({ at: Number(at), kind: 'kills' }, scenes[scene as SceneName])
process.exit()
