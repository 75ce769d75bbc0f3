/** Position in px, velocity in px/ms. */
export type MotionSample = { readonly x: number; readonly v: number }

export type Spring = { readonly stiffness: number; readonly damping: number; readonly mass: number }

/**
 * With mass in kg-like units and time in seconds the result is in rad/s, so a stiffness of 100 and
 * a mass of 1 give 10.
 */
export const naturalFrequency = ({ stiffness, mass }: Spring) => Math.sqrt(stiffness / mass)

/**
 * Below 1 the spring overshoots, at 1 it returns fastest without doing so: stiffness 100, mass 1
 * and damping 20 give exactly 1.
 */
export const dampingRatio = ({ stiffness, damping, mass }: Spring) =>
  damping / (2 * Math.sqrt(stiffness * mass))

/** A damped spring's displacement from rest after some ms, in closed form; `omega` is in rad/s. */
export function solveSpring(x0: number, v0: number, omega: number, zeta: number) {
  // The narrow band around 1 goes to the critical solver, because the other two divide by a term
  // that shrinks to 0 there.
  const solve = zeta < 1 - 1e-6 ? underDamped : zeta <= 1 + 1e-6 ? criticallyDamped : overDamped
  const atSecond = solve(x0, v0 * 1000, omega, zeta)
  return (elapsedMs: number): MotionSample => {
    const { x, v } = atSecond(elapsedMs / 1000)
    return { x, v: v / 1000 }
  }
}

type Solver = (x0: number, v0: number, omega: number, zeta: number) => (t: number) => MotionSample

const underDamped: Solver = (x0, v0, omega, zeta) => {
  const damped = omega * Math.sqrt(1 - zeta * zeta)
  // Chosen so that at t = 0 the velocity `damped * b - zeta * omega * x0` comes out as `v0`.
  const b = (v0 + zeta * omega * x0) / damped
  return t => {
    const [decay, cos, sin] = [
      Math.exp(-zeta * omega * t),
      Math.cos(damped * t),
      Math.sin(damped * t),
    ]
    const x = decay * (x0 * cos + b * sin)
    return { x, v: decay * damped * (b * cos - x0 * sin) - zeta * omega * x }
  }
}

const criticallyDamped: Solver = (x0, v0, omega) => {
  const b = v0 + omega * x0
  return t => {
    const decay = Math.exp(-omega * t)
    return { x: (x0 + b * t) * decay, v: (b - omega * (x0 + b * t)) * decay }
  }
}

const overDamped: Solver = (x0, v0, omega, zeta) => {
  const spread = Math.sqrt(zeta * zeta - 1)
  const [r1, r2] = [-omega * (zeta - spread), -omega * (zeta + spread)]
  // The shares of the two decays add up to `x0`, and weighted by `r1` and `r2` to `v0`.
  const c2 = (v0 - r1 * x0) / (r2 - r1)
  return t => {
    const [slow, fast] = [(x0 - c2) * Math.exp(r1 * t), c2 * Math.exp(r2 * t)]
    return { x: slow + fast, v: r1 * slow + r2 * fast }
  }
}
