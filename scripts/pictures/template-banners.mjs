/*
 * Composes four banner pictures as SVG text from shapes cut out of flat colour. Each `draw…`
 * function for a whole picture starts its own random source from a fixed number and hands it to
 * the helpers for ridges, waves, trees and the like. The helpers share that source, so one more
 * draw, or a changed order of calls, alters what is drawn after it in the same picture but leaves
 * the other pictures alone. The parts of a body are painted in the order of the list, the farthest
 * first.
 */
import { between, circle, picture, seededRandom, sheet } from './paper.mjs'

/** The pictures of the sample story: the walk, the country from above, the ferry, the house on the pass. */
const width = 1920
const height = 1080

/**
 * The four pictures are drawn while the module loads. The functions may stand further down, since
 * declarations are hoisted, but `width` and `height` are constants that they read and must stay
 * above this list.
 */
export const templateBanners = [
  { file: 'larkspine-header.webp', svg: drawTravellers() },
  { file: 'banner-2.jpeg', svg: drawCountry() },
  { file: 'banner-3.jpg', svg: drawFerry() },
  { file: 'banner-4.jpg', svg: drawPass() },
]

/** Five people and a long evening. */
function drawTravellers() {
  const random = seededRandom(101)
  const sky = ['#2f3564', '#85527f', ['#e2806a', 0.5], '#fbd08d']
  // From the farthest ridge to the nearest: each lies lower and is darker than the one before, and
  // covers its foot.
  const ridges = [
    { y: 560, rise: 120, fill: '#e79a76' },
    { y: 640, rise: 130, fill: '#c56f6d' },
    { y: 740, rise: 110, fill: '#94506c' },
    { y: 850, rise: 90, fill: '#5f3c62' },
  ].map(({ fill, ...ridge }) => sheet(mountains(random, ridge), { fill }))
  // The walkers' heights below are fitted by hand to this curve, which passes through 860 868, so
  // a new curve means new values of `y`. Hill and walkers share one sheet and one fill and merge
  // into a single outline.
  const hill = 'M0 1080V930C300 960 560 905 860 868S1500 905 1920 800V1080Z'
  const walkers = [
    { x: 800, y: 878, size: 92 },
    { x: 912, y: 868, size: 132, staff: true },
    { x: 1034, y: 862, size: 112 },
    { x: 1134, y: 861, size: 78 },
    { x: 1256, y: 860, size: 140, lamp: true },
  ].map(drawWalker)
  // The glow at 1314 790 belongs to the walker with the lamp, whose hand ends at 1256 + 0.4 * 140
  // = 1312. It is not derived from the walker, so the two have to be moved together.
  const body = [
    sun({ x: 1330, y: 470, radius: 104, color: '#fff0c4' }),
    ...ridges,
    sheet(`<path d="${hill}"/>${walkers.join('')}`, { fill: '#2f2444' }),
    glow(1314, 790, 13, '#ffdf9a'),
    birds(random, { x: 560, y: 300, count: 5, color: '#f7d3b0' }),
  ]
  return picture({ width, height, sky, body: body.join('\n'), shadowColor: '#2a1a3c' })
}

/** Land in layers of paper, with a river cut through them. It also serves as a map. */
function drawCountry() {
  const random = seededRandom(211)
  const hills = [
    { x: 380, y: 330, radius: 430 },
    { x: 640, y: 110, radius: 330 },
    { x: 230, y: 790, radius: 400 },
    { x: 1310, y: 910, radius: 400 },
    { x: 1590, y: 330, radius: 430 },
    { x: 1170, y: 210, radius: 320 },
    { x: 620, y: 900, radius: 350 },
    { x: 930, y: 560, radius: 300 },
  ]
  const river = 'M905 -40C880 160 1010 270 930 430S690 620 860 760 1010 930 960 1130'
  const arm = 'M1960 640C1700 600 1560 720 1330 640S1040 540 780 610'
  const fills = ['#cfd9ae', '#b6cc9a', '#98b989', '#7ba37c', '#e9dfc3', '#f6efdd']
  // Every level is a sheet on top of the last, with smaller hills and a wider river, so that a rim
  // of each lower level stays in sight. The river's cut grows from 46 at level 0 to 216 at level
  // 5.
  const layers = fills.map((fill, level) => {
    const bank = 46 + level * 34
    // White keeps the land and black cuts it away. The level is part of the id because all six
    // masks end up in the same document, where ids must differ.
    const cut = `<mask id="cut${level}"><rect width="${width}" height="${height}" fill="#fff"/>
<g fill="none" stroke="#000" stroke-linecap="round"><path d="${river}" stroke-width="${bank}"/><path d="${arm}" stroke-width="${bank * 0.7}"/></g></mask>`
    // Hills that have shrunk to nothing are dropped before `blob` draws any random numbers for
    // them. At level 5 a radius of 320 still leaves 10, while 300 would give -10.
    const land = hills
      .map(hill => ({ ...hill, radius: hill.radius - level * 62 }))
      .filter(({ radius }) => radius > 0)
      .map(({ x, y, radius }) => blob(random, x, y, radius))
    // The shadow is on the outer group and the mask on the inner one, so the shadow follows the
    // cut banks. On a single element the filter would come first and the mask would cut the shadow
    // off as well.
    return `${cut}<g filter="url(#shadow)"><g mask="url(#cut${level})" fill="${fill}">${land.join('')}</g></g>`
  })
  // Round caps turn the dashes of 2 into dots. The road is broken between 1215 and 1372, where the
  // second town stands.
  const road = `<path d="M742 470C800 440 830 530 890 505S1080 400 1215 462M1372 500C1440 540 1440 620 1480 700" fill="none" stroke="#a8654a" stroke-width="7" stroke-linecap="round" stroke-dasharray="2 19"/>`
  const towns = [
    { x: 672, y: 454, count: 7 },
    { x: 1290, y: 470, count: 12 },
  ].map(town => drawTown(random, town))
  const body = [...layers, road, ...towns, ...woods(random)].join('\n')
  const sky = ['#5f9bb0', '#4c879f']
  return picture({ width, height, sky, body, shadowColor: '#2c4a4c', shade: 0.34 })
}

/** A lantern on the water under the first stars. */
function drawFerry() {
  const random = seededRandom(307)
  const sky = ['#10182f', ['#26345c', 0.24], ['#6f6f9c', 0.5], '#a78ba4']
  const moon = { x: 520, y: 250, radius: 78, color: '#f6ead0' }
  const far = sheet(mountains(random, { y: 500, rise: 110 }), { fill: '#4d527d' })
  const near = sheet(mountains(random, { y: 575, rise: 80 }), { fill: '#363e66' })
  // Six rows of water from y 610 down to 1000, with higher waves the nearer they are. Each row is
  // filled down past the lower edge and so covers the foot of the row before.
  const waves = [0, 1, 2, 3, 4, 5].map(row => {
    const fill = ['#5a6a94', '#4b5c88', '#3d4e7a', '#31416b', '#26355b', '#1b284a'][row]
    const shape = sheet(wave(random, 610 + row * 78, 9 + row * 3), { fill })
    const gleam = gleams(random, moon.x, 630 + row * 78, row)
    // The boat is painted between row 2, at y 766, and row 3, at 844, so it floats on the one
    // while the nearer water lies in front of it.
    return row === 2 ? shape + gleam + drawBoat(1180, 782) : shape + gleam
  })
  const reeds = sheet(drawReeds(random), { fill: '#0e1730' })
  // The stars lie at the very back, yet they are drawn from the random source last, after the
  // ridges, waves and reeds. Moving this call up would change all of those.
  const body = [stars(random, 90, moon), sun(moon), far, near, ...waves, reeds]
  return picture({ width, height, sky, body: body.join('\n'), shadowColor: '#070c1c' })
}

/** The lamps are lit, whoever may come. */
function drawPass() {
  const random = seededRandom(401)
  const sky = ['#6f86ad', '#b9a9bd', ['#f0c3b0', 0.55], '#fbe6cf']
  const peaks = [
    { y: 420, rise: 210, fill: '#a9a6c2' },
    { y: 560, rise: 190, fill: '#c3bccd' },
  ].map(({ fill, ...ridge }) => sheet(mountains(random, ridge), { fill }))
  const slope = 'M0 1080V700C260 640 520 740 800 700S1300 560 1560 600 1820 690 1920 660V1080Z'
  const drift = 'M0 1080V900C240 830 520 850 780 900S1240 960 1480 900 1800 850 1920 880V1080Z'
  const lamps = [
    { x: 380, y: 872, size: 92 },
    { x: 690, y: 846, size: 76 },
    { x: 930, y: 796, size: 60 },
    { x: 1095, y: 730, size: 46 },
  ].map(drawLamp)
  // The house comes before the slope because its walls reach down to 660, below the snow line
  // there, and the slope hides their foot. `drawHouse` and `windows` need the same origin to fit
  // together.
  const body = [
    sun({ x: 420, y: 400, radius: 74, color: '#fff4dc' }),
    ...peaks,
    sheet(drawHouse(1330, 600), { fill: '#5c5470' }),
    windows(1330, 600),
    sheet(`<path d="${slope}"/>`, { fill: '#eae3e6' }),
    ...lamps,
    sheet(`<path d="${drift}"/>`, { fill: '#fbf7f3' }),
    ...firs(random),
    snow(random),
  ]
  return picture({ width, height, sky, body: body.join('\n'), shadowColor: '#4b4560' })
}

/** A range of mountains: every slope is broken again and again, each time by less. */
function mountains(random, { y, rise }) {
  // The line starts and ends 60 outside the picture, so neither end of the range can be seen.
  const peaks = [{ x: -60, y: y - between(random, 0, 0.6) * rise }]
  for (let x = between(random, 60, 240); x < width + 60; x += between(random, 130, 330)) {
    // With one point in the list the next is a summit, with two a valley, and so on in turn. For
    // `y` 560 and `rise` 120 summits lie between 440 and 500, valleys between 524 and 560.
    const isValley = peaks.length % 2 === 0
    peaks.push({ x, y: y - (isValley ? between(random, 0, 0.3) : between(random, 0.5, 1)) * rise })
  }
  peaks.push({ x: width + 60, y: y - 0.4 * rise })
  let points = peaks
  // Each pass puts a new point between every two neighbours and halves the swing. A rise of 120
  // gives three passes, with 15.6, 7.8 and 3.9; the next would be 1.95, which is under the limit.
  for (let swing = rise * 0.13; swing > 3; swing *= 0.5) {
    points = points.flatMap((point, index) => {
      const next = points[index + 1]
      if (!next) return [point]
      // The new point strays from the middle by at most 12% of the gap, so the points keep their
      // order from left to right and no slope folds back.
      const x = (point.x + next.x) / 2 + between(random, -0.12, 0.12) * (next.x - point.x)
      return [point, { x, y: (point.y + next.y) / 2 + between(random, -swing, swing) }]
    })
  }
  const line = points.map(point => `L${Math.round(point.x)} ${Math.round(point.y)}`).join('')
  return `<path d="M-60 ${height + 40}${line}V${height + 40}Z"/>`
}

/** A round with a hand-cut edge. */
function blob(random, x, y, radius) {
  // Nine bumps, 40 degrees apart, on an oval that is flatter than it is wide. They reach at most
  // 0.72 + 0.42 = 1.14 of the radius sideways; the large circle below fills the middle.
  const bumps = Array.from({ length: 9 }, (_, index) => {
    const angle = (index / 9) * Math.PI * 2
    const reach = radius * between(random, 0.3, 0.42)
    return circle(x + Math.cos(angle) * radius * 0.72, y + Math.sin(angle) * radius * 0.6, reach)
  })
  return circle(x, y, radius * 0.82) + bumps.join('')
}

function wave(random, y, swing) {
  const length = between(random, 150, 230)
  let path = `M-300 ${height + 20}V${y}`
  for (let x = -300 + between(random, 0, length); x < width + 300; x += length) {
    // `T` mirrors the control point of the `Q` before it, so each crest is followed by an equal
    // trough. The curve gets only halfway to its control point: a swing of 24 makes waves of 12 up
    // and down.
    path += `Q${x + length / 4} ${y - swing} ${x + length / 2} ${y}T${x + length} ${y}`
  }
  return `<path d="${path}V${height + 20}Z"/>`
}

/** Moonlight lies on the water in short strokes, wider the nearer it comes. */
function gleams(random, x, y, row) {
  // Row 0 gets four strokes of 24 to 70, row 5 nine strokes of 24 to 150. Half the length is taken
  // off `left`, so that it is the middle of a stroke that scatters around `x`.
  const strokes = Array.from({ length: 4 + row }, () => {
    const length = between(random, 24, 70 + row * 16)
    const left = x + between(random, -30 - row * 34, 30 + row * 34) - length / 2
    return `<rect x="${left}" y="${y + between(random, 4, 52)}" width="${length}" height="${3 + row}" rx="3"/>`
  })
  return `<g fill="#f6ead0" opacity="0.5">${strokes.join('')}</g>`
}

function drawBoat(x, y) {
  const hull = `<path d="M${x - 150} ${y - 34}C${x - 90} ${y + 22} ${x + 90} ${y + 22} ${x + 150} ${y - 34}C${x + 80} ${y - 18} ${x - 80} ${y - 18} ${x - 150} ${y - 34}Z"/>`
  const pole = `<path d="M${x - 84} ${y - 176}L${x - 122} ${y + 40}" stroke="#141b33" stroke-width="6" stroke-linecap="round"/>`
  const people = [
    drawWalker({ x: x - 46, y: y - 16, size: 122 }),
    drawWalker({ x: x + 46, y: y - 16, size: 86 }),
  ]
  const post = `<rect x="${x + 112}" y="${y - 108}" width="5" height="86"/>`
  const boat = sheet(hull + people.join('') + post, { fill: '#141b33' })
  // The light goes behind the boat. Its `x + 115` is the middle of the post, which is 5 wide and
  // starts at `x + 112`, and the reflection hangs under the same spot.
  return glow(x + 115, y - 118, 22, '#ffd583') + boat + pole + lightOnWater(x + 115, y + 34)
}

function lightOnWater(x, y) {
  // Each stroke is 12 narrower than the one above and starts 6 further right, so all four stay
  // centred on `x` while they fade from 0.75 to 0.3.
  const drawStroke = row =>
    `<rect x="${x - 34 + row * 6}" y="${y + row * 17}" width="${68 - row * 12}" height="5" rx="3" fill="#ffd583" opacity="${0.75 - row * 0.15}"/>`
  return [0, 1, 2, 3].map(drawStroke).join('')
}

/** A hood and a cloak on the move: enough to be somebody. */
function drawWalker({ x, y, size, staff, lamp }) {
  // Turns fractions of the walker's size into picture coordinates, counted from the feet, with
  // `up` against the direction of SVG's y axis. For x 1256, y 860 and size 140, `at(0.4, 0.62)`
  // gives 1312 773.
  const at = (across, up) => `${Math.round(x + across * size)} ${Math.round(y - up * size)}`
  const cloak = `<path d="M${at(0.02, 1)}C${at(0.13, 0.98)} ${at(0.15, 0.84)} ${at(0.09, 0.76)}C${at(0.2, 0.66)} ${at(0.2, 0.3)} ${at(0.25, -0.06)}H${Math.round(x - 0.3 * size)}C${at(-0.19, 0.3)} ${at(-0.2, 0.62)} ${at(-0.1, 0.76)}C${at(-0.15, 0.88)} ${at(-0.1, 0.99)} ${at(0.02, 1)}Z"/>`
  const stick = `<path d="M${at(0.34, 1.08)}L${at(0.3, -0.06)}L${at(0.34, -0.06)}L${at(0.38, 1.08)}Z"/>`
  const arm = `<path d="M${at(0.08, 0.7)}L${at(0.4, 0.62)}L${at(0.4, 0.56)}L${at(0.1, 0.52)}Z"/>`
  // The staff brings its arm along, but for `lamp` only the arm is drawn: the light itself is left
  // to the caller, since it needs another colour than the sheet.
  return cloak + (staff ? stick + arm : '') + (lamp ? arm : '')
}

function drawLamp({ x, y, size }) {
  // The post starts 1.9 sizes above `y` and is 2.2 long, so its foot sinks 0.3 of the size into
  // the snow.
  const post = `<rect x="${x - 3}" y="${y - size * 1.9}" width="6" height="${size * 2.2}"/><path d="M${x - size * 0.2} ${y - size * 1.9}H${x + size * 0.2}L${x} ${y - size * 2.2}Z"/>`
  return (
    glow(x, y - size * 1.72, size * 0.17, '#ffcf7d') +
    `<g fill="#5c5470">${post}</g>` +
    circle(x, y - size * 1.72, size * 0.13, 'fill="#fff0c9"')
  )
}

/** A long house with a bell tower. */
function drawHouse(x, y) {
  // The three bodies overlap, for example between `x + 40` and `x + 50`, so that they form one
  // outline without gaps.
  return `<path d="M${x - 170} ${y + 60}V${y - 70}L${x - 60} ${y - 150}L${x + 50} ${y - 70}V${y + 60}Z"/>
<path d="M${x + 40} ${y + 60}V${y - 50}L${x + 130} ${y - 110}L${x + 220} ${y - 50}V${y + 60}Z"/>
<path d="M${x + 20} ${y + 60}V${y - 210}H${x + 92}V${y + 60}Z"/>
<path d="M${x + 4} ${y - 208}L${x + 56} ${y - 320}L${x + 108} ${y - 208}Z"/>`
}

function windows(x, y) {
  const panes = [
    [-128, -40],
    [-84, -40],
    [-40, -40],
    [132, -24],
    [172, -24],
  ].map(([left, top]) => `<rect x="${x + left}" y="${y + top}" width="22" height="34" rx="11"/>`)
  // The opening is centred on `x + 56`, like the tower and the tip of its roof, and so is the
  // bell.
  const belfry = `<path d="M${x + 36} ${y - 150}V${y - 176}A20 20 0 0 1 ${x + 76} ${y - 176}V${y - 150}Z"/>`
  const bell = `<path d="M${x + 45} ${y - 156}C${x + 49} ${y - 164} ${x + 48} ${y - 184} ${x + 56} ${y - 184}S${x + 63} ${y - 164} ${x + 67} ${y - 156}Z" fill="#7a4a3c"/>`
  return `<g fill="#ffd894">${panes.join('')}${belfry}</g>${bell}`
}

function drawTown(random, { x, y, count }) {
  const houses = Array.from({ length: count }, (_, index) => {
    // Four houses to a row, 30 apart and 22 wide, each nudged a little. A count of 7 gives a row
    // of four and a row of three below it.
    const left = x + (index % 4) * 30 - 58 + between(random, -5, 5)
    const top = y + Math.floor(index / 4) * 27 - 30 + between(random, -4, 4)
    return `<path d="M${left} ${top + 20}V${top + 8}L${left + 11} ${top - 3}L${left + 22} ${top + 8}V${top + 20}Z"/>`
  })
  return `<g fill="#b5533c">${houses.join('')}</g>`
}

function woods(random) {
  const places = [
    { x: 440, y: 610, count: 26, spread: 150 },
    { x: 800, y: 800, count: 9, spread: 50 },
    { x: 1350, y: 250, count: 11, spread: 70 },
    { x: 1060, y: 760, count: 10, spread: 60 },
    { x: 1560, y: 790, count: 9, spread: 60 },
    { x: 110, y: 560, count: 10, spread: 90 },
  ]
  return places.map(({ x, y, count, spread }) => {
    // All places are drawn first and then sorted by height, so that trees further down, which seem
    // nearer, are painted over those behind them.
    const trees = Array.from({ length: count }, () => {
      const left = x + between(random, -spread, spread)
      const top = y + between(random, -spread, spread) * 0.5
      return { left, top }
    })
      .sort((a, b) => a.top - b.top)
      .map(({ left, top }) => fir(left, top, 30))
    return `<g fill="#4b7562">${trees.join('')}</g>`
  })
}

function fir(x, y, size) {
  return `<path d="M${x} ${y - size}L${x + size * 0.36} ${y}H${x - size * 0.36}Z"/>`
}

function firs(random) {
  // The gap between 290 and 1500 keeps the view of the lamps and the way up to the house open.
  const places = [-30, 70, 180, 290, 1500, 1610, 1700, 1800, 1900]
  return places.map((x, index) => {
    const size = between(random, 230, 350)
    // Three triangles, smaller towards the top, make a tree about as high as `size`: the uppermost
    // starts at 0.58 of it and is 0.42 high. The foot lies 50 below the picture's edge.
    const tiers = [0, 0.3, 0.58].map(up =>
      fir(x, height + 50 - size * up, size * (0.62 - up * 0.34)),
    )
    return sheet(tiers.join(''), { fill: ['#46556b', '#52627a', '#5d6d84'][index % 3] })
  })
}

function drawReeds(random) {
  return Array.from({ length: 70 }, (_, index) => {
    // The first 38 reeds stand on the left and the other 32 on the right; the middle stays free
    // for the boat.
    const x = index < 38 ? between(random, -10, 420) : between(random, 1560, 1940)
    const top = height - between(random, 70, 250)
    const lean = between(random, -34, 34)
    return `<path d="M${x} ${height + 10}Q${x + lean * 0.2} ${(top + height) / 2} ${x + lean} ${top}Q${x + lean * 0.2 + 9} ${(top + height) / 2} ${x + 10} ${height + 10}Z"/>`
  }).join('')
}

function snow(random) {
  const flakes = Array.from({ length: 130 }, () =>
    circle(between(random, 0, width), between(random, 0, height), between(random, 1.5, 4.5)),
  )
  return `<g fill="#fff" opacity="0.8">${flakes.join('')}</g>`
}

function stars(random, count, moon) {
  // Stars within two radii of the moon are left out, which keeps them clear of its halo of 1.9
  // radii. `count` is therefore the most there can be, not the exact number.
  const found = Array.from({ length: count }, () => ({
    x: between(random, 20, width - 20),
    y: between(random, 16, 430),
  })).filter(({ x, y }) => Math.hypot(x - moon.x, y - moon.y) > moon.radius * 2)
  return found
    .map(({ x, y }) =>
      circle(
        x,
        y,
        between(random, 1.2, 3.4),
        `fill="#fff6dd" opacity="${between(random, 0.35, 0.95).toFixed(2)}"`,
      ),
    )
    .join('')
}

function birds(random, { x, y, count, color }) {
  const wings = Array.from({ length: count }, (_, index) => {
    const left = x + index * 54 + between(random, -12, 12)
    // The third bird flies highest and the others fall back by 22 for each place, which makes an
    // even wedge only with a count of 5.
    const top = y + Math.abs(index - 2) * 22 + between(random, -8, 8)
    return `<path d="M${left - 17} ${top - 7}Q${left - 6} ${top - 9} ${left} ${top}Q${left + 6} ${top - 9} ${left + 17} ${top - 7}"/>`
  })
  return `<g fill="none" stroke="${color}" stroke-width="3.5" stroke-linecap="round">${wings.join('')}</g>`
}

function sun({ x, y, radius, color }) {
  return light(x, y, radius, color, 1.9)
}

function glow(x, y, radius, color) {
  return light(x, y, radius, color, 3.2)
}

/**
 * A pale, blurred disc under a solid one. `reach` is the size of the halo in radii: 1.9 for the
 * sun and moon, 3.2 for lamps, whose small discs would otherwise hardly seem to shine. The filter
 * is referred to by id and has to be defined in the surrounding picture.
 */
function light(x, y, radius, color, reach) {
  const halo = `fill="${color}" opacity="0.45" filter="url(#glow)"`
  return circle(x, y, radius * reach, halo) + circle(x, y, radius, `fill="${color}"`)
}
