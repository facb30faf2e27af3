namespace Fernwick;

using Key = LocalSaveManager.Key;

/// Small records that this computer keeps for the player while a level runs.
public static partial class MainAssetCommon
{
    /// A level in progress, so that the next start of the game knows what broke off.
    public static void SaveLastStartInfo(InGameStartInfo startInfo)
    {
        if (startInfo.saveResult) UserLocalInfoManager.I?.SetObject(Key.LASTSTARTINFO, startInfo);
    }

    public static InGameStartInfo? LoadLastStartInfo() => UserLocalInfoManager.I?.GetObject<InGameStartInfo>(Key.LASTSTARTINFO);
    public static void DeleteLastStartInfo() => UserLocalInfoManager.I?.DeleteKey(Key.LASTSTARTINFO);

    /// Never none.
    public static UsedBoosterInfo LoadUsedBoosterInfo() => UserLocalInfoManager.I?.GetObject<UsedBoosterInfo>(Key.USEDBOOSTERINFO) ?? new();
    public static void SaveUsedBoosterInfo(UsedBoosterInfo info) => UserLocalInfoManager.I?.SetObject(Key.USEDBOOSTERINFO, info);
    public static void DeleteUsedBoosterInfo() => UserLocalInfoManager.I?.DeleteKey(Key.USEDBOOSTERINFO);
}
