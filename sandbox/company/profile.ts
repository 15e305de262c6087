/** Why an organisation or a partner can't have this name and this website. */
export function profileComplaint(name: string | undefined, website: string | undefined) {
  if (!name?.trim()) return 'Please enter a name.'
  if (website && !(URL.canParse(website) && /^https?:\/\//i.test(website))) return 'The website must begin with http:// or https://.'
}
