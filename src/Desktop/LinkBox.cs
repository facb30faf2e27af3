using Engine;

/// <summary>Hands a link to a game that is already running: a second copy of the game leaves the link in the data folder and ends.</summary>
sealed class LinkBox(KeyValueStore store)
{
    /// <summary>Milliseconds between two looks at the disk.</summary>
    const int Pause = 250;

    readonly string _file = Path.Combine(store.Folder, "fernwickfair.link");
    long _lastLook;

    /// <summary>Writes the link for the running game. Returns false if no other game uses the folder.</summary>
    public bool Leave(string link)
    {
        if (store is not { State: StoreState.InUse, IsHeld: false }) return false;
        // Write another file and rename it: so the running game never reads half a link.
        File.WriteAllText($"{_file}.new", link);
        for (var tries = 1; ; tries++)
            try
            {
                File.Move($"{_file}.new", _file, true);
                break;
            }
            catch (Exception e) when (tries < 100 && e is IOException or UnauthorizedAccessException)
            {
                // On Windows, the running game or a virus scanner may read one of the files at this moment.
                Thread.Sleep(10);
            }
        Window.LetOthersRaise();
        return true;
    }

    /// <summary>Called in each frame. Returns the link that another copy has left, or null.
    /// Tries again later if the file can't be deleted yet.</summary>
    public string? Take()
    {
        if (Environment.TickCount64 - _lastLook < Pause) return null;
        _lastLook = Environment.TickCount64;
        if (!File.Exists(_file)) return null;
        try
        {
            var link = File.ReadAllText(_file);
            File.Delete(_file);
            return link;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }
}
