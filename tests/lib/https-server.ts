/*
 * Makes a fresh self-signed certificate with openssl in the given folder and serves the caller's
 * listener with it on a free port.
 */
import { execFileSync } from 'node:child_process'
import { once } from 'node:events'
import { readFileSync } from 'node:fs'
import type { RequestListener } from 'node:http'
import { createServer } from 'node:https'
import type { AddressInfo } from 'node:net'
import { join } from 'node:path'

/** A real HTTPS server on the loopback address. A program trusts it through `environment`; its checks stay on. */
export async function startHttpsServer(folder: string, answer: RequestListener) {
  const [key, cert] = [join(folder, 'key.pem'), join(folder, 'cert.pem')]
  const request =
    'req -x509 -newkey ec -pkeyopt ec_paramgen_curve:P-256 -nodes -subj /CN=test -addext subjectAltName=IP:127.0.0.1'
  // The certificate names the IP address itself, since clients compare it with the host in the
  // url.
  execFileSync('openssl', [...request.split(' '), '-keyout', key, '-out', cert], {
    stdio: 'ignore',
  })
  const server = createServer({ key: readFileSync(key), cert: readFileSync(cert) }, answer).listen(
    0,
    '127.0.0.1',
  )
  // Port 0 lets the system choose, so the real port is known only once the server listens.
  await once(server, 'listening')
  return {
    url: `https://127.0.0.1:${(server.address() as AddressInfo).port}/`,
    environment: { NODE_EXTRA_CA_CERTS: cert },
    close() {
      // Closing only refuses new connections; those kept alive have to be ended as well.
      server.close()
      server.closeAllConnections()
    },
  }
}
