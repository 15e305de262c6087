import { contains } from '../Pickers/choices'

type MembersOf<Template, Value> = { [Name in keyof Template]-?: NonNullable<Template[Name]> extends Value ? Name : never }[keyof Template]

export interface TemplateTag {
  Name?: string | null
}

/** What the selector reads of a survey's or a challenge's template. */
export interface SelectableTemplate {
  Name?: string | null
  Description?: string | null
  PhotoURL?: string | null
  Duration?: string | null
  Challenge?: object | null
}

export interface TemplateSelectorOptions<Template> {
  /** The member that holds a template's tags. */
  tags: MembersOf<Template, TemplateTag[]>
  /** The member whose value `editTemplate` gets. */
  longID: MembersOf<Template, string>
  showEditButtonIf(template: Template): unknown
  showDurationIf(template: Template): unknown
  /** Where it holds the button reads "Use this template", else "Setup". */
  showSetupButtonIf(template: Template): unknown
  editTemplate(longID: string): unknown
  filterTemplates(template: Template): unknown
}

export interface TemplateFilter {
  searchTerm: string
  themes: string[]
}

export function passesFilter(
  { Name, Description }: SelectableTemplate,
  tags: TemplateTag[] | null | undefined,
  { searchTerm, themes }: TemplateFilter,
) {
  const hasTheme = !themes.length || !!tags?.some((tag) => themes.some((theme) => contains(tag.Name ?? '', theme)))
  return hasTheme && [Name, Description].some((text) => contains(text ?? '', searchTerm))
}
