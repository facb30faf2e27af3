namespace Fernwick;

using Key = LocalSaveManager.Key;

/// <summary>Notes that this computer saves for the player while a level is played.</summary>
public static class LevelNotes
{
    // ---- boosters

    /// <summary>Returns an empty note if there is none.</summary>
    public static UsedBoosterInfo LoadUsedBoosterInfo() => NotesKeeper.I?.GetObject<UsedBoosterInfo>(Key.UsedBoosterInfo) ?? new();

    public static void SaveUsedBoosterInfo(UsedBoosterInfo info)
    {
        if (LoadKeptBoosterInfo() is null) NotesKeeper.I?.SetObject(Key.KeptBoosterInfo, LoadUsedBoosterInfo());
        NotesKeeper.I?.SetObject(Key.UsedBoosterInfo, info);
    }

    /// <summary>Returns the note as it was when the board was last saved, or null if it has not changed since.</summary>
    public static UsedBoosterInfo? LoadKeptBoosterInfo() => NotesKeeper.I?.GetObject<UsedBoosterInfo>(Key.KeptBoosterInfo);

    /// <summary>Called when the board is saved: from now on, the current note belongs to the saved board.</summary>
    public static void KeepUsedBoosters() => NotesKeeper.I?.DeleteKey(Key.KeptBoosterInfo);

    /// <summary>Called when the level goes on from the saved board: boosters that were used later count as unused.</summary>
    public static void TakeBackUsedBoosters()
    {
        if (LoadKeptBoosterInfo() is { } kept) NotesKeeper.I?.SetObject(Key.UsedBoosterInfo, kept);
    }

    public static void DeleteUsedBoosterInfo()
    {
        NotesKeeper.I?.DeleteKey(Key.UsedBoosterInfo);
        NotesKeeper.I?.DeleteKey(Key.KeptBoosterInfo);
    }

    // ---- the level

    public static BegunLevel LoadBegunLevel() => NotesKeeper.I?.GetObject<BegunLevel>(Key.BegunLevel) ?? new();
    public static void SaveBegunLevel(BegunLevel level) => NotesKeeper.I?.SetObject(Key.BegunLevel, level);

    /// <summary>Called as soon as leaving the level may cost something.</summary>
    public static void NoteTouched()
    {
        var begun = LoadBegunLevel();
        if (!begun.isUntouched) return;
        begun.isUntouched = false;
        SaveBegunLevel(begun);
    }

    public static void ForgetWaitingLevel() => NotesKeeper.I?.DeleteKey(Key.WaitingLevel);
}
