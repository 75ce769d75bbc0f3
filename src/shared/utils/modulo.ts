/** The remainder in [0, divisor), also for negative values. */
export const modulo = (value: number, divisor: number): number =>
  ((value % divisor) + divisor) % divisor
