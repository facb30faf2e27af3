using System.Globalization;

namespace Fernwick.CloudServer;

/// <summary>Memory and files that this machine has for the server.</summary>
static class Machine
{
    /// <summary>Bytes of memory that .NET may use. In a container, that is less than the machine has.</summary>
    public static long Memory { get; } = GC.GetGCMemoryInfo().TotalAvailableMemoryBytes;

    /// <summary>Files and connections that the server may open. Beyond that, .NET ends the process.</summary>
    public static int OpenFiles { get; } = ReadOpenFiles();

    static int ReadOpenFiles()
    {
        // Other systems allow at least as many by default, and have no such file.
        const string Limits = "/proc/self/limits", Title = "Max open files";
        const int Usual = 10_000;
        if (!File.Exists(Limits)) return Usual;
        var line = File.ReadLines(Limits).First(static line => line.StartsWith(Title, StringComparison.Ordinal));
        return int.TryParse(line[Title.Length..].Split(' ', StringSplitOptions.RemoveEmptyEntries)[0], CultureInfo.InvariantCulture, out var most)
            ? most : int.MaxValue;
    }
}
