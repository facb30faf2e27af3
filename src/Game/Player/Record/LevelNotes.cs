namespace Fernwick;

using Key = LocalSaveManager.Key;

/// What this computer saves for the player while a level is played.
public static class LevelNotes
{
    // ---- boosters

    /// Returns an empty note if there is none.
    public static UsedBoosterInfo LoadUsedBoosterInfo() => NotesKeeper.I?.GetObject<UsedBoosterInfo>(Key.USEDBOOSTERINFO) ?? new();

    public static void SaveUsedBoosterInfo(UsedBoosterInfo info)
    {
        if (LoadKeptBoosterInfo() is null) NotesKeeper.I?.SetObject(Key.KEPTBOOSTERINFO, LoadUsedBoosterInfo());
        NotesKeeper.I?.SetObject(Key.USEDBOOSTERINFO, info);
    }

    /// Returns the note as it was when the board was last saved, or null if it has not changed since.
    public static UsedBoosterInfo? LoadKeptBoosterInfo() => NotesKeeper.I?.GetObject<UsedBoosterInfo>(Key.KEPTBOOSTERINFO);

    /// Called when the board is saved, too: from now on the current note belongs to it.
    public static void KeepUsedBoosters() => NotesKeeper.I?.DeleteKey(Key.KEPTBOOSTERINFO);

    /// Called when the level goes on from the saved board: boosters that were used later count as unused.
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
