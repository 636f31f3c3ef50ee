import { base64Bytes, toUtf8 } from "../tools/base64";

/** Reads bytes one by one. Before the first and after the last one, `current` is `none`. */
class ByteReader {
  current: number;
  private position = 0;

  constructor(
    private readonly bytes: string,
    private readonly none: number,
  ) {
    this.current = none;
  }

  moveNext() {
    const isAtEnd = this.position >= this.bytes.length;
    this.current = isAtEnd ? this.none : this.bytes.charCodeAt(this.position++);
    return !isAtEnd;
  }
}

export class Utf8EncodeEnumerator extends ByteReader {
  constructor(text: string) {
    super(toUtf8(text), Number.NaN);
  }
}

export class Base64DecodeEnumerator extends ByteReader {
  constructor(text: string) {
    super(base64Bytes(text), 64);
  }
}
