namespace Fernwick;

/// Files that games send, each sender's in a folder of their own: the newest only.
public static class SentFiles
{
    const long MostBytes = 20 << 20;

    public static async Task Keep(string folder, string path, Stream file, CancellationToken stop)
    {
        var place = Path.Combine([folder, .. path.Split('/').Select(Tidy).Where(static part => part != "")]);
        Directory.CreateDirectory(Path.GetDirectoryName(place)!);
        var part = $"{place}.part";
        await using (var copy = File.Create(part)) await file.CopyToAsync(copy, stop);
        File.Move(part, place, overwrite: true);

        long bytes = 0;
        var files = new DirectoryInfo(folder).GetFiles("*", SearchOption.AllDirectories);
        foreach (var kept in files.OrderByDescending(static kept => kept.LastWriteTimeUtc))
            if ((bytes += kept.Length) > MostBytes) kept.Delete();
    }

    public static void Forget(string folder)
    {
        if (Directory.Exists(folder)) Directory.Delete(folder, recursive: true);
    }

    /// A sender names folders, but leads into no others.
    static string Tidy(string part) =>
        string.Concat(part.Select(static c => char.IsAsciiLetterOrDigit(c) || c is '-' or '.' ? c : '_')).TrimStart('.');
}
