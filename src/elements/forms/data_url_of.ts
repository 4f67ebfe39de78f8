/** What a file holds, with its kind. */
export function dataUrlOf(file: File): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(reader.result as string);
    reader.onerror = () => reject(`"${file.name}" could not be read. Please choose it again.`);
    reader.readAsDataURL(file);
  });
}
