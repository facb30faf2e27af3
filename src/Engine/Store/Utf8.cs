using System.Text;

namespace Engine;

/// <summary>A text in UTF-8, as the file holds it. Its buffer can be reused for a text of similar length.</summary>
sealed class Utf8(byte[] bytes)
{
    int _length = bytes.Length;

    internal bool IsLong => bytes.Length > 10_000;
    internal ReadOnlySpan<byte> Bytes => bytes.AsSpan(0, _length);
    public override string ToString() => Encoding.UTF8.GetString(Bytes);

    internal bool TryReplace(ReadOnlySpan<byte> text)
    {
        if (text.Length > bytes.Length || text.Length < bytes.Length / 2) return false;
        text.CopyTo(bytes);
        _length = text.Length;
        return true;
    }
}
