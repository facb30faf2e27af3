using System.Buffers.Binary;
using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Checksums of stored values. SQLite notices damage to its own structure, but not to the values.</summary>
static class Checksum
{
    internal static uint Of(string key, object value)
    {
        var sum = Crc32C(uint.MaxValue, MemoryMarshal.AsBytes(key.AsSpan()));
        return value switch
        {
            int whole => BitOperations.Crc32C(sum, (uint)whole),
            float real => BitOperations.Crc32C(sum, BitConverter.SingleToUInt32Bits(real)),
            _ => Crc32C(sum, ((Utf8)value).Bytes),
        };
    }

    /// <summary>Returns the same sum for the same values in any order.</summary>
    internal static uint Of(Dictionary<string, object> values)
    {
        var sum = 0u;
        foreach (var (key, value) in values) sum += Of(key, value);
        return sum;
    }

    static uint Crc32C(uint sum, ReadOnlySpan<byte> bytes)
    {
        for (; bytes.Length >= 8; bytes = bytes[8..]) sum = BitOperations.Crc32C(sum, BinaryPrimitives.ReadUInt64LittleEndian(bytes));
        foreach (var rest in bytes) sum = BitOperations.Crc32C(sum, rest);
        return sum;
    }
}
