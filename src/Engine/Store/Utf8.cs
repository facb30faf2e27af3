using System.Text;

namespace Engine;

/// A text as the file has it, in memory that a text of about the same length can use again.
sealed class Utf8(byte[] bytes)
{
    int length = bytes.Length;

    internal bool IsLong => bytes.Length > 10_000;
    internal ReadOnlySpan<byte> Bytes => bytes.AsSpan(0, length);
    public override string ToString() => Encoding.UTF8.GetString(Bytes);

    internal bool TryReplace(ReadOnlySpan<byte> text)
    {
        if (text.Length > bytes.Length || text.Length < bytes.Length / 2) return false;
        text.CopyTo(bytes);
        length = text.Length;
        return true;
    }
}
