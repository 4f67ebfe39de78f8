export interface UploadedDocument {
  name: string;
  /** A data URL, which carries the kind of file. */
  data: string;
}

export function readDocument(file: File): Promise<UploadedDocument> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve({ name: file.name, data: reader.result as string });
    reader.onerror = () => reject(new Error(`${file.name} could not be read.`));
    reader.readAsDataURL(file);
  });
}
