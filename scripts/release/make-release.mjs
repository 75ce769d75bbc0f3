/*
 * Packs the built program together with the running Node into one archive per system, and writes a
 * signed feed beside it. `makeRelease` lays out the whole tree in a temporary folder:
 * `stageVersion` fills the version's folder, then `stageLauncher` adds the files around it, one of
 * which links to the Node just copied. Once the archive is complete, `writeFeed` measures, hashes
 * and signs. `dist` has to be built beforehand.
 */
import { createHash, createPublicKey, sign } from 'node:crypto'
import {
  chmodSync,
  cpSync,
  existsSync,
  linkSync,
  mkdirSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  rmSync,
  writeFileSync,
} from 'node:fs'
import { tmpdir } from 'node:os'
import { dirname, join } from 'node:path'
import { projectFolder } from '../lib/run.mjs'
import { findRuntimePackages } from './runtime-packages.mjs'

/**
 * Names both the folder under the feed's address and the archive, so the release script looks for
 * a published feed in the same place that `makeRelease` fills.
 */
export const SYSTEM = `${process.platform}-${process.arch}`
const NODE = process.platform === 'win32' ? 'node.exe' : 'node'

/** What no writer needs: sources, tests, builds for browsers, and what compilers leave behind. */
const UNNEEDED = [
  /\.(map|[cm]?ts|tsbuildinfo|o|a|c|cc|h|cpp|hpp|gypi?|mk|Makefile)$/,
  /\.(umd|iife)\.c?js$/,
  /[/\\](obj|obj\.target|deps|\.deps|test_extension\.node|tests?|examples?)$/,
]

/**
 * Writes the built program's archive and its signed feed into `<outFolder>/<system>/`, ready to be
 * served at `feedUrl`. Returns that folder's path and the archive's name.
 */
export async function makeRelease({ version, feedUrl, privateKey, outFolder, compression = 9 }) {
  const stage = mkdtempSync(join(tmpdir(), 'larkspine-release-'))
  const folder = join(outFolder, SYSTEM)
  const file = `Larkspine-${version}-${SYSTEM}.tgz`
  try {
    // The public half is derived from the signing key and travels in `release.json`, so the key
    // inside a release always matches the one that signs its feed.
    const publicKey = createPublicKey(privateKey).export({ type: 'spki', format: 'pem' })
    stageVersion(join(stage, 'Larkspine', 'versions', version), version, { feedUrl, publicKey })
    const launcher = stageLauncher(join(stage, 'Larkspine'), version)
    mkdirSync(folder, { recursive: true })
    // Loaded only now because the release script imports this module before `ensurePackages` has
    // run; an import at the top would fail while `tar` is not installed.
    const { create } = await import('tar')
    // the version first: the launcher's Node is a link to its Node, and an update unpacks only the version
    const entries = ['versions', ...launcher].map(name => `Larkspine/${name}`)
    // `sync` matters: the archive must be finished before the `finally` block deletes the folder
    // it is made from.
    create(
      {
        file: join(folder, file),
        cwd: stage,
        gzip: { level: compression },
        portable: true,
        sync: true,
      },
      entries,
    )
  } finally {
    rmSync(stage, { recursive: true, force: true })
  }
  // Reached only when the archive was written; after an error the feed in the folder stays as it
  // was.
  writeFeed(folder, { version, file }, privateKey)
  return { folder, file }
}

function stageVersion(folder, version, release) {
  const own = ['dist/main', 'dist/pages', 'dist/preload', 'migrations', 'resources']
  for (const path of [...own, ...findRuntimePackages()]) {
    cpSync(join(projectFolder, path), join(folder, path), {
      recursive: true,
      dereference: true,
      // `cpSync` asks this for folders too, and a refused folder is left out with all it holds.
      // That is why the last pattern can name bare folders such as `tests`.
      filter: source => !UNNEEDED.some(pattern => pattern.test(source)),
    })
  }
  cpSync(process.execPath, join(folder, NODE), { dereference: true })
  // the picture library and some dictionaries come without the texts of their licences
  cpSync(join(import.meta.dirname, 'licenses'), join(folder, 'licenses'), { recursive: true })
  cpSync(findNodeLicense(), join(folder, 'licenses', 'Node.txt'))
  writeFileSync(
    join(folder, 'package.json'),
    JSON.stringify({ name: 'larkspine', version, type: 'module' }),
  )
  writeFileSync(join(folder, 'release.json'), JSON.stringify(release))
}

function findNodeLicense() {
  // From `/usr/local/bin/node` this gives `/usr/local`, the folder that the places below are
  // relative to.
  const prefix = join(dirname(process.execPath), '..')
  const places = ['LICENSE', 'share/doc/nodejs/LICENSE', 'share/doc/node/LICENSE']
  const found = places.map(place => join(prefix, place)).find(existsSync)
  if (!found) throw new Error(`The licence of Node, which a release must hold, is not in ${prefix}`)
  return found
}

/** Returns the names of the files that it wrote. */
function stageLauncher(root, version) {
  // Both starters find the launcher from their own place, not from the working folder. The shell
  // script resolves links first, so it can also be started through a link from elsewhere.
  const [starter, script] =
    process.platform === 'win32'
      ? ['Larkspine.cmd', '@"%~dp0node.exe" "%~dp0launch.mjs"\r\n']
      : [
          'larkspine',
          '#!/bin/sh\nroot=$(dirname "$(readlink -f "$0")")\nexec "$root/node" "$root/launch.mjs"\n',
        ]
  writeFileSync(join(root, starter), script)
  chmodSync(join(root, starter), 0o755)
  // A hard link, so Node's bytes exist once. It needs the copy made by `stageVersion`, on the same
  // volume, which the common temporary folder ensures.
  linkSync(join(root, 'versions', version, NODE), join(root, NODE))
  const copied = ['launch.mjs', 'README.txt']
  for (const name of copied) cpSync(join(import.meta.dirname, name), join(root, name))
  // Without `onTrial`, `launch.mjs` does not treat a fresh installation as a trial: there is no
  // earlier version to go back to.
  writeFileSync(join(root, 'current'), JSON.stringify({ version }))
  // `makeRelease` packs only `versions` and the names returned here, so a new file in the root has
  // to be added to this list.
  return [starter, NODE, ...copied, 'current']
}

export function writeFeed(folder, { version, file }, privateKey) {
  const archive = readFileSync(join(folder, file))
  const sha256 = createHash('sha256').update(archive).digest('hex')
  const release = {
    version,
    file,
    system: SYSTEM,
    size: archive.length,
    sha256,
    releaseDate: new Date().toISOString(),
    releaseNotes: summaryOf(version),
  }
  // The same buffer is saved and signed. Formatting the saved file anew would change its bytes,
  // and the signature would no longer fit.
  const feed = Buffer.from(JSON.stringify(release, null, 2))
  writeFileSync(join(folder, 'latest.json'), feed)
  writeFileSync(join(folder, 'latest.json.sig'), sign(null, feed, privateKey))
}

/** The line with which the version's changelog opens, if it opens with one. */
function summaryOf(version) {
  const changelog = findChangelog(version)
  // The pattern has no `m` flag and so looks only at the very start of the file. If that is a
  // heading or a blank, the result is undefined and `JSON.stringify` leaves `releaseNotes` out.
  return changelog && /^[^#\s].*/.exec(readFileSync(changelog, 'utf8'))?.[0]
}

export function findChangelog(version) {
  const folder = join(projectFolder, 'packages/content/changelog')
  // The `-v` in front keeps version 1.2.0 from matching a file that ends with `-v11.2.0.md`.
  // Without a match the function returns undefined, which stops the release script.
  const name = readdirSync(folder).find(each => each.endsWith(`-v${version}.md`))
  return name && join(folder, name)
}
