/** The address under which a signature shows as a picture, in which nothing can run. */
export function signaturePicture(drawing: string | undefined) {
  const named = drawing?.includes('xmlns=') ? drawing : drawing?.replace('<svg', '<svg xmlns="http://www.w3.org/2000/svg"')
  return named && `data:image/svg+xml,${encodeURIComponent(named)}`
}
