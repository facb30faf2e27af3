using Engine;

/// A game that runs already uses the data folder: there a second one leaves the link that it was opened with.
sealed class LinkBox(KeyValueStore store)
{
    /// Milliseconds between two looks at the disk.
    const int Pause = 250;

    readonly string file = Path.Combine(store.Folder, "fernwickfair.link");
    long lastLook;

    /// False when no other game is there to follow it.
    public bool Leave(string link)
    {
        if (store.State != StoreState.InUse) return false;
        // Whoever looks for it finds all of it.
        File.WriteAllText($"{file}.new", link);
        File.Move($"{file}.new", file, true);
        return true;
    }

    /// Asked in each frame. A file that can't be taken away yet is none.
    public string? Take()
    {
        if (Environment.TickCount64 - lastLook < Pause) return null;
        lastLook = Environment.TickCount64;
        if (!File.Exists(file)) return null;
        try
        {
            var link = File.ReadAllText(file);
            File.Delete(file);
            return link;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }
}
