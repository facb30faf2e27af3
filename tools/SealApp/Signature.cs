using System.Buffers.Binary;
using System.Security.Cryptography;
using System.Text;

/// <summary>The signature at the end of a program for macOS: blobs, each with a place number, a magic number and a length, all big-endian.
/// The directory among them holds the hashes of the program's pages and, counted backwards, of the other blobs and of the app's files.</summary>
static class Signature
{
    const uint Universal = 0xCAFEBABE, Program = 0xFEEDFACF, Blobs = 0xFADE0CC0, Directory = 0xFADE0C02,
        Requirements = 0xFADE0C01, Wrapper = 0xFADE0B01;
    const uint DirectoryPlace = 0, InformationPlace = 1, RequirementsPlace = 2, ResourcesPlace = 3,
        AlternativesPlace = 0x1000, WrapperPlace = 0x10000;
    const int SegmentCommand = 0x19, SignatureCommand = 0x1D;
    const int PageBits = 12, PageSize = 1 << PageBits, HashSize = 32;

    /// <summary>Returns the hashes by which an app refers to one of its libraries, one hash for each processor.</summary>
    public static List<byte[]> HashesOf(string file)
    {
        var data = File.ReadAllBytes(file);
        if (Number(data, 0) != Universal) return [HashOf(data)];
        return [.. Enumerable.Range(0, (int)Number(data, 4))
            .Select(i => HashOf(data.AsSpan((int)Number(data, 16 + 20 * i), (int)Number(data, 20 + 20 * i))))];
    }

    static byte[] HashOf(ReadOnlySpan<byte> program)
    {
        var blobs = Read(program[Find(program, SignatureCommand).Start..]);
        // If there are several directories, the last one has the best hashes.
        var directory = blobs.Where(static blob => blob.Key is DirectoryPlace or >= AlternativesPlace and < WrapperPlace)
            .MaxBy(static blob => blob.Key).Value;
        return SHA256.HashData(directory)[..20];
    }

    public static bool IsSigned(string file)
    {
        var data = File.ReadAllBytes(file);
        return Number(data, 0) == Universal || Find(data, SignatureCommand).Command > 0;
    }

    /// <summary>Signs a library or a program for one processor. A program also gets the hashes of its app's files.</summary>
    public static void Sign(string file, string name, byte[]? information = null, byte[]? resources = null)
    {
        var program = File.ReadAllBytes(file);
        var (command, start) = Find(program, SignatureCommand);
        var blobs = command > 0 ? Read(program.AsSpan(start)) : [];
        if (command == 0) (command, start) = MakeRoom(ref program);
        foreach (var place in blobs.Keys.Where(static place => place is DirectoryPlace or >= AlternativesPlace).ToList()) blobs.Remove(place);
        blobs[RequirementsPlace] = Blob(Requirements, new byte[4]);
        blobs[WrapperPlace] = Blob(Wrapper, []);
        // Make the directory twice: the first one only gives the length of the signature, which is written into the pages before they are hashed.
        blobs[DirectoryPlace] = DirectoryOf(program.AsSpan(0, start), name, blobs, information, resources);
        var length = (Write(blobs).Length + 15) / 16 * 16;

        Array.Resize(ref program, start + length);
        program.AsSpan(start).Clear();
        BinaryPrimitives.WriteInt32LittleEndian(program.AsSpan(command + 12), length);
        var last = FindSegment(program, "__LINKEDIT");
        var size = program.Length - BinaryPrimitives.ReadInt64LittleEndian(program.AsSpan(last + 40));
        BinaryPrimitives.WriteInt64LittleEndian(program.AsSpan(last + 48), size);
        const int LargePage = 1 << 14;
        BinaryPrimitives.WriteInt64LittleEndian(program.AsSpan(last + 32), (size + LargePage - 1) / LargePage * LargePage);

        blobs[DirectoryPlace] = DirectoryOf(program.AsSpan(0, start), name, blobs, information, resources);
        Write(blobs).CopyTo(program.AsSpan(start));
        File.WriteAllBytes(file, program);
    }

    static byte[] DirectoryOf(ReadOnlySpan<byte> program, string name, SortedDictionary<uint, byte[]> blobs, byte[]? information, byte[]? resources)
    {
        const int Head = 88, Version = 0x20400, IsAnonymous = 2, Sha256 = 2, IsMainProgram = 1;
        var others = blobs.Where(static blob => blob.Key is > DirectoryPlace and < AlternativesPlace)
            .ToDictionary(static blob => blob.Key, static blob => SHA256.HashData(blob.Value));
        if (information is not null) others[InformationPlace] = information;
        if (resources is not null) others[ResourcesPlace] = resources;
        var (places, pages) = ((int)others.Keys.Max(), (program.Length + PageSize - 1) / PageSize);
        var (text, names) = (FindSegment(program, "__TEXT"), Encoding.UTF8.GetBytes(name + '\0'));
        var firstPage = Head + names.Length + places * HashSize;

        using var directory = new MemoryStream();
        Append(directory, Version, IsAnonymous, (uint)firstPage, Head, (uint)places, (uint)pages, (uint)program.Length);
        directory.Write([HashSize, Sha256, 0, PageBits]);
        Append(directory, 0, 0, 0, 0);
        // Position and length of the program's own code, eight bytes each.
        Append(directory, 0, 0);
        Append(directory, 0, (uint)BinaryPrimitives.ReadInt64LittleEndian(program[(text + 40)..]));
        Append(directory, 0, (uint)BinaryPrimitives.ReadInt64LittleEndian(program[(text + 48)..]), 0, resources is null ? 0u : IsMainProgram);
        directory.Write(names);
        for (var place = (uint)places; place > 0; place--) directory.Write(others.GetValueOrDefault(place, new byte[HashSize]));
        for (var page = 0; page < pages; page++)
            directory.Write(SHA256.HashData(program[(page * PageSize)..Math.Min((page + 1) * PageSize, program.Length)]));
        return Blob(Directory, directory.ToArray());
    }

    // ---- blobs

    static SortedDictionary<uint, byte[]> Read(ReadOnlySpan<byte> signature)
    {
        if (Number(signature, 0) != Blobs) throw new InvalidDataException("There is no signature.");
        var blobs = new SortedDictionary<uint, byte[]>();
        for (var i = 0; i < Number(signature, 8); i++)
        {
            var start = (int)Number(signature, 16 + 8 * i);
            blobs[Number(signature, 12 + 8 * i)] = signature.Slice(start, (int)Number(signature, start + 4)).ToArray();
        }
        return blobs;
    }

    static byte[] Write(SortedDictionary<uint, byte[]> blobs)
    {
        using var index = new MemoryStream();
        Append(index, (uint)blobs.Count);
        var start = 12 + 8 * blobs.Count;
        foreach (var (place, blob) in blobs)
        {
            Append(index, place, (uint)start);
            start += blob.Length;
        }
        return Blob(Blobs, [.. index.ToArray(), .. blobs.Values.SelectMany(static blob => blob)]);
    }

    static byte[] Blob(uint magic, byte[] content)
    {
        using var blob = new MemoryStream();
        Append(blob, magic, (uint)content.Length + 8);
        blob.Write(content);
        return blob.ToArray();
    }

    static void Append(MemoryStream stream, params ReadOnlySpan<uint> numbers)
    {
        Span<byte> bytes = stackalloc byte[4];
        foreach (var number in numbers)
        {
            BinaryPrimitives.WriteUInt32BigEndian(bytes, number);
            stream.Write(bytes);
        }
    }

    static uint Number(ReadOnlySpan<byte> data, int place) => BinaryPrimitives.ReadUInt32BigEndian(data[place..]);

    // ---- the program's load commands, little-endian

    /// <summary>Adds a load command for a signature at the end of the file. Programs are built with room for it.</summary>
    static (int Command, int Start) MakeRoom(ref byte[] program)
    {
        const int Length = 16;
        var (count, bytes) = (BinaryPrimitives.ReadInt32LittleEndian(program.AsSpan(16)), BinaryPrimitives.ReadInt32LittleEndian(program.AsSpan(20)));
        var command = 32 + bytes;
        if (program.AsSpan(command, Length).ContainsAnyExcept((byte)0)) throw new InvalidDataException("There is no room for a signature.");
        Array.Resize(ref program, (program.Length + 15) / 16 * 16);
        BinaryPrimitives.WriteInt32LittleEndian(program.AsSpan(16), count + 1);
        BinaryPrimitives.WriteInt32LittleEndian(program.AsSpan(20), bytes + Length);
        BinaryPrimitives.WriteInt32LittleEndian(program.AsSpan(command), SignatureCommand);
        BinaryPrimitives.WriteInt32LittleEndian(program.AsSpan(command + 4), Length);
        BinaryPrimitives.WriteInt32LittleEndian(program.AsSpan(command + 8), program.Length);
        return (command, program.Length);
    }

    /// <summary>Returns the position of a load command, and its first number after the length. Both are 0 if there is no such command.</summary>
    static (int Command, int Start) Find(ReadOnlySpan<byte> program, int wanted, string segment = "")
    {
        if (BinaryPrimitives.ReadUInt32LittleEndian(program) != Program) throw new InvalidDataException("This is no program for macOS.");
        var (command, count) = (32, BinaryPrimitives.ReadInt32LittleEndian(program[16..]));
        for (var i = 0; i < count; i++, command += BinaryPrimitives.ReadInt32LittleEndian(program[(command + 4)..]))
        {
            if (BinaryPrimitives.ReadInt32LittleEndian(program[command..]) != wanted) continue;
            if (segment == "" || Encoding.ASCII.GetString(program.Slice(command + 8, 16)).TrimEnd('\0') == segment)
                return (command, BinaryPrimitives.ReadInt32LittleEndian(program[(command + 8)..]));
        }
        return default;
    }

    static int FindSegment(ReadOnlySpan<byte> program, string name) => Find(program, SegmentCommand, name).Command;
}
