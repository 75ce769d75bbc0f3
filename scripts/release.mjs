// npm run release -- --key PRIVATE_KEY.pem [--feed https://…/] [--out FOLDER]
import { createPrivateKey } from 'node:crypto'
import { readFileSync } from 'node:fs'
import { join, resolve } from 'node:path'
import { buildProgram } from './lib/build.mjs'
import { readArguments } from './lib/named-modules.mjs'
import { ensurePackages } from './lib/packages.mjs'
import { projectFolder } from './lib/run.mjs'
import { giveUp, say } from './lib/say.mjs'
import { makeRelease } from './release/make-release.mjs'

const { version, updateFeed } = JSON.parse(
  readFileSync(join(projectFolder, 'package.json'), 'utf8'),
)
const {
  key,
  feed = updateFeed,
  out = join(projectFolder, 'dist', 'release'),
} = readArguments(process.argv.slice(2))

if (typeof key !== 'string') {
  giveUp(
    'name the signing key with "-- --key FILE". Make it once, outside the repository: openssl genpkey -algorithm ed25519 -out FILE',
  )
}
const privateKey = createPrivateKey(readFileSync(key))
if (privateKey.asymmetricKeyType !== 'ed25519') giveUp('the signing key must be an Ed25519 key')
if (!/^https:\/\/.+\/$/.test(feed)) giveUp('the feed must be an https address that ends with "/"')

await ensurePackages()
await buildProgram()
const { folder, file } = await makeRelease({
  version,
  feedUrl: feed,
  privateKey,
  outFolder: resolve(out),
})
say(`${join(folder, file)} is ready; serve ${out} at ${feed}`)
