/*
 * Decides whether a survey template passes a text search and a choice of themes, each matched as a
 * part of the text, whatever its case.
 */
import type { SurveyTemplate } from '#contract/SurveyEditing'

export const holds = (text: string | null | undefined, part: string) => (text ?? '').toLowerCase().includes(part.toLowerCase())

export function filterTemplates({ Name, Description, SurveyTags }: SurveyTemplate, { searchTerm = '', themes = [] as string[] }) {
  // No themes let each template through; otherwise one tag containing one theme is enough.
  const hasTheme = !themes.length || !!SurveyTags?.some((tag) => themes.some((theme) => holds(tag.Name, theme)))
  return hasTheme && (holds(Name, searchTerm) || holds(Description, searchTerm))
}
