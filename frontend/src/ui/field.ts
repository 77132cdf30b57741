/** What every field may say about itself. `LabelledField` draws it. */
export interface FieldProps {
  label: string
  optional?: boolean
  hint?: string
  /** Stands in the hint's place. */
  error?: string
  /** The profile path of what is edited: the field is found by it, and marked while a check has a remark on it. */
  path?: string
  /** The label is spoken only: a row above shows it already. */
  hideLabel?: boolean
}
