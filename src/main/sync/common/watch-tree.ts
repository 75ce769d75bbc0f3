import { type FSWatcher, lstatSync, readdirSync, watch } from 'node:fs'
import { join } from 'node:path'
import { isNotFoundError } from '@main/storage/folder-access'

export type TreeListener = {
  /** The path is relative to the root, with `/` between names; null when the system names none. */
  readonly onChange: (path: string | null) => void
  /** The watch has ended. */
  readonly onLost: (error: unknown) => void
  /** Folders whose contents may go unreported. */
  readonly skips?: (path: string) => boolean
}

/** Watches a folder and all below it without keeping the process alive. Returns a function that stops. */
export function watchTree(root: string, listener: TreeListener): () => void {
  if (process.platform === 'linux') return watchEachFolder(root, listener)
  const watcher = watch(root, { recursive: true, persistent: false }, (_, name) =>
    listener.onChange(name?.replaceAll('\\', '/') ?? null),
  )
  watcher.on('error', error => {
    watcher.close()
    listener.onLost(error)
  })
  return () => watcher.close()
}

/**
 * On Linux, Node's recursive watch takes one inotify watch per file, and goes deaf to a file once it is
 * replaced by a rename, as `presence.json` always is. A watch per folder has neither fault.
 */
function watchEachFolder(root: string, { onChange, onLost, skips }: TreeListener): () => void {
  const watchers = new Map<string, FSWatcher>()
  const below = (folder: string, name: string) => (folder ? `${folder}/${name}` : name)

  function stop(top = '') {
    for (const [folder, watcher] of watchers) {
      if (top && folder !== top && !folder.startsWith(`${top}/`)) continue
      watcher.close()
      watchers.delete(folder)
    }
  }

  function fail(error: unknown) {
    stop()
    onLost(error)
  }

  function add(folder: string) {
    const watcher = watch(join(root, folder), { persistent: false }, (event, name) => {
      try {
        if (name && event === 'rename') follow(below(folder, name))
      } catch (error) {
        return fail(error)
      }
      onChange(name && below(folder, name))
    })
    watchers.set(folder, watcher.on('error', fail))
    for (const entry of readdirSync(join(root, folder), { withFileTypes: true })) {
      if (entry.isDirectory()) follow(below(folder, entry.name))
    }
  }

  /** Something came or went at this path. */
  function follow(path: string) {
    // Throws once the root itself is gone, which ends the watch.
    lstatSync(root)
    if (skips?.(path)) return
    if (watchers.has(path)) stop(path)
    try {
      if (lstatSync(join(root, path)).isDirectory()) add(path)
    } catch (error) {
      if (!isNotFoundError(error)) throw error
    }
  }

  try {
    add('')
  } catch (error) {
    stop()
    throw error
  }
  return () => stop()
}
