import { type LookupAddress, type LookupOptions, lookup } from 'node:dns'
import { BlockList, isIP, type LookupFunction } from 'node:net'

/** Addresses that lead into the writer's own computer or network, or nowhere public. */
const blockedAddresses = new BlockList()
for (const [address, prefix] of [
  ['0.0.0.0', 8],
  ['10.0.0.0', 8],
  ['100.64.0.0', 10],
  ['127.0.0.0', 8],
  ['169.254.0.0', 16],
  ['172.16.0.0', 12],
  ['192.0.0.0', 24],
  ['192.168.0.0', 16],
  ['198.18.0.0', 15],
  ['224.0.0.0', 3],
] as const) {
  blockedAddresses.addSubnet(address, prefix, 'ipv4')
}
for (const [address, prefix] of [
  ['::', 127],
  ['64:ff9b::', 96],
  ['2002::', 16],
  ['fc00::', 7],
  ['fe80::', 10],
  ['ff00::', 8],
] as const) {
  blockedAddresses.addSubnet(address, prefix, 'ipv6')
}

const LOCAL_NAME = /^(localhost|ip6-loopback|.*\.localhost|.*\.local)$/

/** Whether an address may be fetched at all. What a host name stands for is judged when it is looked up. */
export function isSafePreviewTarget(address: string): boolean {
  if (!URL.canParse(address)) return false
  const { protocol, hostname } = new URL(address)
  const host = hostname.replace(/\.$/, '').replace(/^\[|\]$/g, '')
  if (protocol !== 'https:' || LOCAL_NAME.test(host)) return false
  return isIP(host) === 0 || !isBlockedPreviewAddress(host)
}

/** An IPv4 address inside an IPv6 one is judged as what it is. */
export function isBlockedPreviewAddress(address: string): boolean {
  const family = isIP(address)
  return family === 0 || blockedAddresses.check(address, family === 6 ? 'ipv6' : 'ipv4')
}

/**
 * Looks a host name up for the connection itself: it goes to an address that was checked here, and a
 * name server has no second chance to answer otherwise.
 */
export const guardedLookup: LookupFunction = (hostname, options, callback) => {
  const allOptions: LookupOptions & { all: true } = { ...options, all: true, order: 'verbatim' }
  lookup(hostname, allOptions, (error, addresses: LookupAddress[]) => {
    if (error) return callback(error, '')
    const [first] = addresses
    if (!first || addresses.some(({ address }) => isBlockedPreviewAddress(address))) {
      return callback(blockedError(hostname), '')
    }
    if (options.all) callback(null, addresses)
    else callback(null, first.address, first.family)
  })
}

function blockedError(hostname: string): NodeJS.ErrnoException {
  return Object.assign(new Error(`Link preview blocked for ${hostname}`), {
    code: 'EPREVIEWBLOCKED',
  })
}
