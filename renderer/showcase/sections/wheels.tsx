import { DetentWheel } from '@pages/foundation/kit/wheel/detent-wheel'
import { Specimen } from '../specimen'

const winds = [
  'North',
  'North-east',
  'East',
  'South-east',
  'South',
  'South-west',
  'West',
  'North-west',
]
const minutes = Array.from({ length: 60 }, (_, index) => index + 1)

export const Wheels = () => (
  <Specimen name="Wheels">
    <div className="flex flex-wrap items-center gap-4">
      <DetentWheel
        label="Wind"
        items={winds}
        defaultValue="East"
        loop
        className="w-36"
        indicator={{ shape: 'pill', fit: 'content', impact: true }}
      />
      <DetentWheel
        label="Wind, through a lens"
        items={winds}
        defaultValue="South"
        className="w-36"
        lens={{ amount: 2, inverse: true }}
        indicator={{ shape: 'brackets' }}
      />
      <DetentWheel
        label="Minutes"
        items={minutes}
        defaultValue={25}
        orientation="horizontal"
        perspective={0}
        visibleCount={7}
        motionBlur={2}
        indicator={{ material: 'outline' }}
      />
    </div>
  </Specimen>
)
