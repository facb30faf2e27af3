namespace Fernwick;

using Key = LocalSaveManager.Key;

/// What this computer notes for the player while a level runs.
public static class LevelNotes
{
    // ---- boosters

    /// Never none.
    public static UsedBoosterInfo LoadUsedBoosterInfo() => NotesKeeper.I?.GetObject<UsedBoosterInfo>(Key.USEDBOOSTERINFO) ?? new();

    public static void SaveUsedBoosterInfo(UsedBoosterInfo info)
    {
        if (LoadKeptBoosterInfo() is null) NotesKeeper.I?.SetObject(Key.KEPTBOOSTERINFO, LoadUsedBoosterInfo());
        NotesKeeper.I?.SetObject(Key.USEDBOOSTERINFO, info);
    }

    /// The note as it was when the board was last kept for the next visit; none if it has not changed since.
    public static UsedBoosterInfo? LoadKeptBoosterInfo() => NotesKeeper.I?.GetObject<UsedBoosterInfo>(Key.KEPTBOOSTERINFO);

    /// Together with the board that shows them.
    public static void KeepUsedBoosters() => NotesKeeper.I?.DeleteKey(Key.KEPTBOOSTERINFO);

    /// The level goes on from the board that was kept: what was used later has never struck.
    public static void TakeBackUsedBoosters()
    {
        if (LoadKeptBoosterInfo() is { } kept) NotesKeeper.I?.SetObject(Key.USEDBOOSTERINFO, kept);
    }

    public static void DeleteUsedBoosterInfo()
    {
        NotesKeeper.I?.DeleteKey(Key.USEDBOOSTERINFO);
        NotesKeeper.I?.DeleteKey(Key.KEPTBOOSTERINFO);
    }

    // ---- the level

    public static BegunLevel LoadBegunLevel() => NotesKeeper.I?.GetObject<BegunLevel>(Key.BEGUNLEVEL) ?? new();
    public static void SaveBegunLevel(BegunLevel level) => NotesKeeper.I?.SetObject(Key.BEGUNLEVEL, level);
    public static void ForgetWaitingLevel() => NotesKeeper.I?.DeleteKey(Key.WAITINGLEVEL);
}
