/*
 * Shows the controls that pick from a set: selects, checkboxes, switches, a segmented control and
 * tabs. Nearly all of them are uncontrolled, started by a default prop and left to keep their own
 * choice, so they can be tried without any handler here. The segmented control is the exception:
 * its value lives in Choices and comes back to it through onValueChange. Variants that differ only
 * in size or state stand next to each other for comparison.
 */
import { Checkbox } from '@pages/foundation/kit/fields/checkbox'
import { SegmentedControl } from '@pages/foundation/kit/fields/segmented-control'
import {
  Select,
  SelectContent,
  SelectItem,
  SelectTrigger,
  SelectValue,
} from '@pages/foundation/kit/fields/select'
import { Switch } from '@pages/foundation/kit/fields/switch'
import { Tabs, TabsContent, TabsList, TabsTrigger } from '@pages/foundation/kit/tabs'
import { useState } from 'react'
import { Specimen } from '../specimen'

/**
 * Each name serves as React key, item value and visible label at once, so the names must be
 * unique. 'Gelasio' has to stay in the list, because both filled selects start with it as their
 * default value.
 */
const fonts = ['Nunito', 'Gelasio', 'Crimson Text', 'Source Serif 4']

/**
 * The two selects made by the map share the font list but not their choice, since each has its own
 * defaultValue. The invalid and the disabled select have no SelectContent: they exist to show the
 * trigger with its placeholder. Tabs pair a trigger with its content by the value string, so
 * 'details' must read the same in defaultValue, TabsTrigger and TabsContent.
 */
export function Choices() {
  // Must equal the value of one of the options, not its label: 'calm' selects the option labelled
  // Calm. 'wild' is listed but disabled.
  const [mood, setMood] = useState('calm')
  return (
    <>
      <Specimen name="Select">
        {(['default', 'sm'] as const).map(size => (
          <Select key={size} defaultValue="Gelasio">
            <SelectTrigger size={size} aria-label="Text font">
              <SelectValue />
            </SelectTrigger>
            <SelectContent>
              {fonts.map(font => (
                <SelectItem key={font} value={font}>
                  {font}
                </SelectItem>
              ))}
            </SelectContent>
          </Select>
        ))}
        <Select>
          <SelectTrigger aria-label="Title font" aria-invalid>
            <SelectValue placeholder="Choose a font" />
          </SelectTrigger>
        </Select>
        <Select disabled>
          <SelectTrigger aria-label="Other font">
            <SelectValue placeholder="Choose a font" />
          </SelectTrigger>
        </Select>
      </Specimen>
      <Specimen name="Boxes and switches">
        <div className="flex items-center gap-5">
          {/* biome-ignore lint/a11y/noLabelWithoutControl: the box is the control */}
          <label className="flex items-center gap-2">
            <Checkbox defaultChecked />
            Poems
          </label>
          {/* biome-ignore lint/a11y/noLabelWithoutControl: the box is the control */}
          <label className="flex items-center gap-2">
            <Checkbox />
            Letters
          </label>
          <Checkbox indeterminate aria-label="All" />
          <Checkbox disabled aria-label="Songs" />
        </div>
        <div className="flex items-center gap-5">
          <Switch defaultChecked aria-label="Sync" />
          <Switch aria-label="Sync" />
          <Switch defaultChecked disabled aria-label="Sync" />
          <Switch size="sm" defaultChecked aria-label="Sync" />
          <Switch size="sm" aria-label="Sync" />
        </div>
      </Specimen>
      <Specimen name="Segmented control, tabs">
        <SegmentedControl
          aria-label="Mood"
          value={mood}
          onValueChange={setMood}
          options={[
            { value: 'calm', label: 'Calm' },
            { value: 'bright', label: 'Bright' },
            { value: 'wild', label: 'Wild', disabled: true },
          ]}
        />
        <Tabs defaultValue="details">
          <TabsList>
            <TabsTrigger value="details">Details</TabsTrigger>
            <TabsTrigger value="usage">Word usage</TabsTrigger>
            <TabsTrigger value="voices">Voices</TabsTrigger>
          </TabsList>
          <TabsContent value="details" className="pt-2">
            Point of view, date and place.
          </TabsContent>
          <TabsContent value="usage">Words</TabsContent>
          <TabsContent value="voices">Voices</TabsContent>
        </Tabs>
      </Specimen>
    </>
  )
}
