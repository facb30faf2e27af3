using System.Buffers;
using System.Runtime.CompilerServices;
using System.Text;

namespace Fernwick;

/// <summary>A JSON text that is being written, as UTF-8 in borrowed memory. Dispose of it when its bytes have been used.</summary>
public sealed class JsonOutput : IDisposable
{
    /// <summary>Letters that must be escaped.</summary>
    static readonly SearchValues<char> _escaped = SearchValues.Create([.. Enumerable.Range(0, ' ').Select(code => (char)code), '"', '\\']);

    byte[] _bytes = ArrayPool<byte>.Shared.Rent(4096);
    int _count;

    /// <summary>Depth of records with default values that are being written inside each other: see `JsonRecord.WriteAbsent`.</summary>
    internal int DefaultsDepth { get; set; }

    public ReadOnlySpan<byte> Written => _bytes.AsSpan(0, _count);
    public override string ToString() => Encoding.UTF8.GetString(Written);

    internal void Write(ReadOnlySpan<byte> raw)
    {
        raw.CopyTo(Space(raw.Length));
        _count += raw.Length;
    }

    internal void Write(byte sign)
    {
        Space(1)[0] = sign;
        _count++;
    }

    internal void Write<T>(T number) where T : IUtf8SpanFormattable
    {
        number.TryFormat(Space(32), out var written, default, System.Globalization.CultureInfo.InvariantCulture);
        _count += written;
    }

    internal void Write(string text)
    {
        Write((byte)'"');
        var rest = text.AsSpan();
        for (var plain = rest.IndexOfAny(_escaped); plain >= 0; plain = rest.IndexOfAny(_escaped))
        {
            WritePlain(rest[..plain]);
            WriteEscaped(rest[plain]);
            rest = rest[(plain + 1)..];
        }
        WritePlain(rest);
        Write((byte)'"');
    }

    void WritePlain(ReadOnlySpan<char> text) => _count += Encoding.UTF8.GetBytes(text, Space(text.Length * 3));

    void WriteEscaped(char sign)
    {
        switch (sign)
        {
            case '"': Write("\\\""u8); break;
            case '\\': Write("\\\\"u8); break;
            case '\n': Write("\\n"u8); break;
            case '\r': Write("\\r"u8); break;
            case '\t': Write("\\t"u8); break;
            default: WritePlain($"\\u{(int)sign:x4}"); break;
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    Span<byte> Space(int size)
    {
        if (_bytes.Length - _count < size) Grow(size);
        return _bytes.AsSpan(_count);
    }

    void Grow(int size)
    {
        var larger = ArrayPool<byte>.Shared.Rent(Math.Max(_bytes.Length * 2, _count + size));
        Written.CopyTo(larger);
        ArrayPool<byte>.Shared.Return(_bytes);
        _bytes = larger;
    }

    public void Dispose()
    {
        if (_bytes.Length > 0) ArrayPool<byte>.Shared.Return(_bytes);
        (_bytes, _count) = ([], 0);
    }
}
