import { groupPairs } from '@shared/utils/group-pairs'
import type { DialogueTurn } from './use-dialogue-turns'

const MARKER_WIDTH = 20

/** Consecutive turns of one speaker that are too close to be shown apart. It stands at the first. */
export type Marker = readonly [DialogueTurn, ...DialogueTurn[]]

/** One lane for each speaker in the order of their first turns, with markers that don't overlap. */
export function buildLanes(turns: readonly DialogueTurn[], trackWidth: number) {
  const bySpeaker = groupPairs(turns.map(turn => [turn.line.speakerConceptId, turn] as const))
  return [...bySpeaker].map(([speakerId, own]) => {
    const markers: [DialogueTurn, ...DialogueTurn[]][] = []
    for (const turn of own) {
      const last = markers.at(-1)
      if (last && (turn.position - last[0].position) * trackWidth < MARKER_WIDTH) last.push(turn)
      else markers.push([turn])
    }
    return { speakerId, markers }
  })
}
