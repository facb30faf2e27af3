namespace Fernwick;

using Key = LocalSaveManager.Key;

/// What this computer notes for the player while a level runs.
public static partial class MainAssetCommon
{
    /// Never none.
    public static UsedBoosterInfo LoadUsedBoosterInfo() => UserLocalInfoManager.I?.GetObject<UsedBoosterInfo>(Key.USEDBOOSTERINFO) ?? new();
    public static void SaveUsedBoosterInfo(UsedBoosterInfo info) => UserLocalInfoManager.I?.SetObject(Key.USEDBOOSTERINFO, info);
    public static BegunLevel LoadBegunLevel() => UserLocalInfoManager.I?.GetObject<BegunLevel>(Key.BEGUNLEVEL) ?? new();
    public static void SaveBegunLevel(BegunLevel level) => UserLocalInfoManager.I?.SetObject(Key.BEGUNLEVEL, level);
    public static void DeleteUsedBoosterInfo() => UserLocalInfoManager.I?.DeleteKey(Key.USEDBOOSTERINFO);
}
