import { readdirSync, readFileSync } from 'node:fs'

/** `sysconf(_SC_CLK_TCK)` of every Linux that runs the program. */
const TICKS_A_SECOND = 100

type ProcessStat = { readonly id: number; readonly parentId: number; readonly cpuMs: number }

/** Empty for a process that has just ended. */
function readProcessFile(id: number, name: 'stat' | 'smaps_rollup'): string {
  try {
    return readFileSync(`/proc/${id}/${name}`, 'utf8')
  } catch {
    return ''
  }
}

function readStat(id: number): ProcessStat {
  // the name in brackets may hold spaces and brackets itself
  const [, fields = ''] = /.*\) (.*)/s.exec(readProcessFile(id, 'stat')) ?? []
  const values = fields.split(' ').map(Number)
  const [parentId = 0, userTicks = 0, systemTicks = 0] = [values[1], values[11], values[12]]
  return { id, parentId, cpuMs: (1000 * (userTicks + systemTicks)) / TICKS_A_SECOND }
}

/** A process and all below it; below the program are those of its browser. Linux only. */
function readProcessTree(rootId: number): readonly ProcessStat[] {
  const all = readdirSync('/proc')
    .filter(name => /^\d+$/.test(name))
    .map(name => readStat(Number(name)))
  const found = all.filter(({ id }) => id === rootId)
  // the list grows while the loop runs
  for (const { id } of found) found.push(...all.filter(({ parentId }) => parentId === id))
  return found
}

/** The processor time that a process and all below it have used so far. */
export function readCpuTime(rootId: number): number {
  return readProcessTree(rootId).reduce((sum, { cpuMs }) => sum + cpuMs, 0)
}

/** The megabytes that they hold; what several share counts once. */
export function readMemory(rootId: number): number {
  return readProcessTree(rootId).reduce((sum, { id }) => {
    const [, kilobytes = 0] = /^Pss:\s+(\d+)/m.exec(readProcessFile(id, 'smaps_rollup')) ?? []
    return sum + Number(kilobytes) / 1024
  }, 0)
}
