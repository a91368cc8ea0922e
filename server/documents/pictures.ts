// Photographed receipts: kept as they came, and given back by their names.
import type { Row } from '../../src/lib/document/definition'

export function createPictures() {
  const files = new Map<string, string>()
  return {
    /** Takes the pictures out of what a form sent, and leaves the names by which they are found again. */
    keep(tables: Record<string, Row[]>) {
      const { ImageDocumentTable: sent } = tables
      if (!sent) return
      tables.ImageNoMarkingTable = sent.map(({ AttachmentGuid, FileWithExtension, FileData }) => {
        const FileName = `${AttachmentGuid}${FileWithExtension}`
        files.set(FileName, FileData)
        return { FileName }
      })
      delete tables.ImageDocumentTable
    },
    /** Base64, as it was sent. */
    find: (name: string) => files.get(name),
  }
}

export type Pictures = ReturnType<typeof createPictures>
