/*
 * Gives each rendered row a springy lag in px that grows with the wheel's speed. Frames from the
 * model only record the velocity and start a loop; the loop then runs on its own animation frames
 * until the velocity is 0 and every row has settled.
 */
import { clamp } from '@shared/utils/clamp'
import { useEffect } from 'react'
import { type MotionSample, solveSpring } from '../engine/spring'
import type { WheelModel } from '../list-model'
import { renderedRows } from './frame-effects'

const AT_REST: MotionSample = { x: 0, v: 0 }
const DAMPING_RATIO = 0.75
/**
 * A velocity older than this counts as 0, so the rows return even if no idle frame arrives.
 */
const SILENCE_MS = 50

export type EffectStrength = {
  readonly amount: number
  readonly pitch: number
  readonly sign: number
}

/** A row's lag `elapsed` ms later; `distance` is how many rows it is from the center. */
export function stepRowLag(
  lag: MotionSample,
  distance: number,
  velocity: number,
  elapsed: number,
  { amount, pitch, sign }: EffectStrength,
) {
  // 0 up to half a row from the center, 0.5 at one row, and 1 from one and a half rows on.
  const share = clamp(distance - 0.5, 0, 1)
  const limit = Math.min(48, pitch * 0.7, Math.min(8, pitch * 0.15) * amount) * share
  const target = Math.sign(velocity) * sign * (1 - Math.exp(-Math.abs(velocity) / 0.45)) * limit
  // Outer rows get a softer spring: 34 at the center, 26 two rows out.
  const omega = 22 + 12 / (1 + distance)
  // The spring swings around 0, so it is solved for the distance to the target, which is added
  // back below.
  const spring = solveSpring(lag.x - target, lag.v, omega, DAMPING_RATIO)(elapsed)
  const x = clamp(target + spring.x, -limit, limit)
  const v = share === 0 ? 0 : spring.v
  const isMoving = Math.abs(x - target) > 0.01 || Math.abs(v) > 0.001
  return { ...(isMoving || velocity !== 0 ? { x, v } : AT_REST), isMoving }
}

/** Lets the outer rows trail behind a spinning wheel. Off while `amount` is 0. */
export function useDetentRowLag(
  model: WheelModel,
  root: HTMLElement | null,
  strength: EffectStrength,
) {
  const { amount, pitch, sign } = strength
  useEffect(() => {
    if (!root || amount === 0) return
    let lags = new Map<number, MotionSample>()
    let driving = { velocity: 0, time: 0 }
    let lastFrame = 0
    let request = 0

    const animate = (time: number) => {
      // `lastFrame` may come from `performance.now()` and lie after the frame's timestamp, hence
      // the lower bound; the upper one keeps a stall from becoming one big step.
      const elapsed = clamp(time - lastFrame, 0, 64)
      const velocity = time - driving.time > SILENCE_MS ? 0 : driving.velocity
      const { offset } = model.frame
      const next = renderedRows(root).map(({ element, row }) => {
        const lag = stepRowLag(
          lags.get(row) ?? AT_REST,
          Math.abs(row - offset),
          velocity,
          elapsed,
          { amount, pitch, sign },
        )
        element.style.setProperty('--detent-row-lag', `${lag.x.toFixed(3)}px`)
        return [row, lag] as const
      })
      // Replacing the map forgets rows that are no longer rendered; they start from rest if they
      // return.
      lags = new Map(next)
      lastFrame = time
      const goesOn = velocity !== 0 || next.some(([, lag]) => lag.isMoving)
      // 0 marks the loop as stopped, which lets the subscription start it again.
      request = goesOn ? requestAnimationFrame(animate) : 0
    }
    const unsubscribe = model.subscribe(({ mode, velocity }) => {
      driving = { velocity: mode === 'idle' ? 0 : velocity, time: performance.now() }
      if (request || driving.velocity === 0) return
      lastFrame = driving.time
      request = requestAnimationFrame(animate)
    })
    return () => {
      unsubscribe()
      cancelAnimationFrame(request)
      for (const { element } of renderedRows(root)) element.style.removeProperty('--detent-row-lag')
    }
  }, [model, root, amount, pitch, sign])
}
