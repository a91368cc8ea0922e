// The app's private file area.

export async function folder(name: string): Promise<FileSystemDirectoryHandle> {
  const root = await navigator.storage.getDirectory()
  return root.getDirectoryHandle(name, { create: true })
}

/** Deletes every entry of a folder. */
export async function empty(directory: FileSystemDirectoryHandle): Promise<void> {
  const names = []
  for await (const name of directory.keys()) names.push(name)
  for (const name of names) await directory.removeEntry(name, { recursive: true })
}
