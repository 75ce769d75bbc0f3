/*
 * Defines the SVG filters that the wheel refers to by id: a blur along the motion and a lens over
 * the center row. The lens lays a gradient map on neutral gray, so that only the band is
 * displaced, and can then shift red against green and blue to split the colors.
 */
import { buildRefractionMap, type LensOptions, lensStrength } from './refraction'

/** The engine writes the deviation of this blur on every frame. */
export const MotionBlurFilter = ({ id }: { readonly id: string }) => (
  <filter id={id}>
    <feGaussianBlur data-detent-motion-blur="" stdDeviation="0" />
  </filter>
)

type LensFilterProps = {
  readonly id: string
  readonly lens: LensOptions
  readonly isVertical: boolean
  readonly itemSize: number
  readonly visibleCount: number
}

/**
 * Both matrices carry alpha over unchanged.
 */
const KEEP_RED = '1 0 0 0 0  0 0 0 0 0  0 0 0 0 0  0 0 0 1 0'
const KEEP_GREEN_BLUE = '0 0 0 0 0  0 1 0 0 0  0 0 1 0 0  0 0 0 1 0'

/** The band is one row thick and centered, so the filter follows from the props without measuring. */
export function LensFilter({ id, lens, isVertical, itemSize, visibleCount }: LensFilterProps) {
  const { displacement, split } = lensStrength(lens, itemSize)
  // With 5 visible rows of 36 px the band starts at 2 * 36 = 72 px.
  const start = ((visibleCount - 1) / 2) * itemSize
  const band = isVertical ? { y: start, height: itemSize } : { x: start, width: itemSize }
  // The colors split at right angles to the travel: along x on a vertical wheel.
  const across = (distance: number) => (isVertical ? { dx: distance } : { dy: distance })
  return (
    <filter id={id} x="0" y="0" width="1" height="1" colorInterpolationFilters="sRGB">
      <feFlood floodColor="rgb(128,128,128)" result="neutral" />
      <feImage
        href={buildRefractionMap(isVertical, lens.inverse)}
        preserveAspectRatio="none"
        {...band}
      />
      <feComposite in2="neutral" result="map" />
      <feDisplacementMap
        in="SourceGraphic"
        in2="map"
        scale={displacement}
        xChannelSelector="R"
        yChannelSelector="G"
        result="bent"
      />
      {split > 0 && (
        <>
          <feOffset in="bent" {...across(-split)} />
          <feColorMatrix values={KEEP_RED} result="red" />
          <feOffset in="bent" {...across(split)} />
          <feColorMatrix values={KEEP_GREEN_BLUE} />
          <feBlend in2="red" mode="screen" />
        </>
      )}
    </filter>
  )
}
