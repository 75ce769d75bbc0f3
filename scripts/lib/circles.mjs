/** `src/main/backup` or `src/main/api/folder`; null outside the main process. */
const mainAreaOf = file => /^src\/main\/(?:api\/)?[^/]+(?=\/)/.exec(file)?.[0] ?? null

/** One line for each import circle: among files everywhere, and among the folders of the main process. */
export function findImportCircles(imports) {
  const amongFiles = imports.map(({ file, target }) => ({ from: file, to: target, label: target }))
  const amongAreas = imports
    .map(({ file, target }) => ({
      from: mainAreaOf(file),
      to: mainAreaOf(target),
      label: `${mainAreaOf(target)} (${file} imports ${target})`,
    }))
    .filter(({ from, to }) => from && to && from !== to)
  return [...circlesOf(amongFiles), ...circlesOf(amongAreas)].map(circle =>
    [`import circle: ${circle[0].from}`, ...circle.map(edge => edge.label)].join('\n  → '),
  )
}

/** A depth-first walk; each edge back into the current path closes one circle. */
function circlesOf(edges) {
  const outgoing = new Map()
  for (const edge of edges) {
    if (!outgoing.has(edge.from)) outgoing.set(edge.from, new Map())
    outgoing.get(edge.from).set(edge.to, edge)
  }
  const circles = []
  const visited = new Set()
  const visit = (node, path) => {
    if (visited.has(node)) return
    visited.add(node)
    for (const edge of outgoing.get(node)?.values() ?? []) {
      const walked = [...path, edge]
      const start = walked.findIndex(({ from }) => from === edge.to)
      if (start >= 0) circles.push(walked.slice(start))
      else visit(edge.to, walked)
    }
  }
  for (const node of outgoing.keys()) visit(node, [])
  return circles
}
