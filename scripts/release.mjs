// npm run release -- --key PRIVATE_KEY.pem [--feed https://…/] [--out FOLDER]
import { createPrivateKey, createPublicKey, verify } from 'node:crypto'
import { readFileSync } from 'node:fs'
import { join, resolve } from 'node:path'
import { buildProgram } from './lib/build.mjs'
import { readArguments } from './lib/named-modules.mjs'
import { ensurePackages } from './lib/packages.mjs'
import { projectFolder } from './lib/run.mjs'
import { giveUp, say } from './lib/say.mjs'
import { findChangelog, makeRelease, SYSTEM } from './release/make-release.mjs'

const { version, updateFeed } = JSON.parse(
  readFileSync(join(projectFolder, 'package.json'), 'utf8'),
)
const {
  key,
  feed = updateFeed,
  out = join(projectFolder, 'dist', 'release'),
} = readArguments(process.argv.slice(2))

// The checks from here on run before anything is built, and rely on `giveUp` not returning: the
// code after each one takes its condition as met.
if (typeof key !== 'string') {
  giveUp(
    'name the signing key with "-- --key FILE". Make it once, outside the repository: openssl genpkey -algorithm ed25519 -out FILE',
  )
}
const privateKey = readKey(key)
// `readKey` returns null for a file that is missing or holds no key, so both cases end here,
// together with keys of another kind.
if (privateKey?.asymmetricKeyType !== 'ed25519') giveUp(`${key} holds no Ed25519 private key`)
// Without the final slash `new URL` would replace the last part of the path: `/files` would lead
// to `/linux-x64/latest.json` instead of `/files/linux-x64/latest.json`.
if (!/^https:\/\/.+\/$/.test(feed)) giveUp('the feed must be an https address that ends with "/"')
if (new URL(feed).hostname.endsWith('.example')) {
  giveUp('name the address that you will serve as "updateFeed" in package.json')
}
if (!/^\d+\.\d+\.\d+$/.test(version)) {
  giveUp(
    `the installed programs would refuse version ${version}; name it in package.json with three numbers, such as 1.2.0`,
  )
}
if (!findChangelog(version)) {
  giveUp(`write what is new to packages/content/changelog/DATE-v${version}.md`)
}
const published = await readPublishedFeed()
// `numeric` compares the parts as numbers, so 1.10.0 comes after 1.9.0. An equal version is
// refused as well.
if (published && published.version.localeCompare(version, 'en', { numeric: true }) >= 0) {
  giveUp(`${feed} has version ${published.version} already; raise the version in package.json`)
}
// A feed without a signature file also ends here, as `hasOurKey` is then null.
if (published && !published.hasOurKey) {
  giveUp(
    `the installed programs would refuse this release: version ${published.version} at ${feed} was signed with another key than ${key}. Name that key; if it is lost, use another address, and ask the writers to download the release themselves`,
  )
}

// The order matters: the build needs the packages, and `makeRelease` copies what the build left in
// `dist`.
await ensurePackages()
await buildProgram()
const { folder, file } = await makeRelease({
  version,
  feedUrl: feed,
  privateKey,
  outFolder: resolve(out),
})
say(`${join(folder, file)} is ready; serve ${out} at ${feed}`)

function readKey(file) {
  try {
    return createPrivateKey(readFileSync(file))
  } catch {
    return null
  }
}

/** Null before the first release, when there may not even be a server. */
async function readPublishedFeed() {
  try {
    const [latest, signature] = await Promise.all(
      ['latest.json', 'latest.json.sig'].map(readFeedFile),
    )
    if (!latest) return null
    const { version } = JSON.parse(latest.toString())
    // The signature covers the bytes as they were served, so the buffer is checked and not the
    // parsed object. The algorithm is null because Ed25519 brings its own hash.
    const hasOurKey = signature && verify(null, latest, createPublicKey(privateKey), signature)
    return { version, hasOurKey }
  } catch {
    say(
      `${feed} does not answer with a feed; make sure that ${version} was not published before, and that ${key} has signed the releases so far`,
    )
    return null
  }
}

/** Null when there is none. */
async function readFeedFile(name) {
  // Each system has a feed of its own, so the version is compared only with releases for the
  // system this runs on.
  const response = await fetch(new URL(`${SYSTEM}/${name}`, feed))
  // Only 404 counts as "none". The body of any other answer is handed on, and an error page that
  // is not JSON then makes `JSON.parse` throw in `readPublishedFeed`.
  return response.status === 404 ? null : Buffer.from(await response.arrayBuffer())
}
