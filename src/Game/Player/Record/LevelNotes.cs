namespace Fernwick;

using Key = LocalSaveManager.Key;

/// What this computer notes for the player while a level runs.
public static class LevelNotes
{
    /// Never none.
    public static UsedBoosterInfo LoadUsedBoosterInfo() => NotesKeeper.I?.GetObject<UsedBoosterInfo>(Key.USEDBOOSTERINFO) ?? new();
    public static void SaveUsedBoosterInfo(UsedBoosterInfo info) => NotesKeeper.I?.SetObject(Key.USEDBOOSTERINFO, info);
    public static BegunLevel LoadBegunLevel() => NotesKeeper.I?.GetObject<BegunLevel>(Key.BEGUNLEVEL) ?? new();
    public static void SaveBegunLevel(BegunLevel level) => NotesKeeper.I?.SetObject(Key.BEGUNLEVEL, level);
    public static void ForgetWaitingLevel() => NotesKeeper.I?.DeleteKey(Key.WAITINGLEVEL);
    public static void DeleteUsedBoosterInfo() => NotesKeeper.I?.DeleteKey(Key.USEDBOOSTERINFO);
}
