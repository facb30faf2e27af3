namespace Fernwick;

/// Small records that this computer keeps for the player while a level runs.
public static partial class MainAssetCommon
{
    static string KeyOf(string name) => UserLocalInfoManager.I.MakeUserKey(name);

    /// A level in progress, so that the next start of the game knows what broke off.
    public static void SaveLastStartInfo(InGameStartInfo startInfo)
    {
        if (startInfo.saveResult) LocalSaveManager.I?.SetObject(KeyOf(LocalSaveManager.Key.LASTSTARTINFO), startInfo);
    }

    public static InGameStartInfo? LoadLastStartInfo() => LocalSaveManager.I?.GetObject<InGameStartInfo>(KeyOf(LocalSaveManager.Key.LASTSTARTINFO));
    public static void DeleteLastStartInfo() => LocalSaveManager.I?.DeleteKey(KeyOf(LocalSaveManager.Key.LASTSTARTINFO));

    /// Never none.
    public static UsedBoosterInfo LoadUsedBoosterInfo() => LocalSaveManager.I?.GetObject<UsedBoosterInfo>(KeyOf(LocalSaveManager.Key.USEDBOOSTERINFO)) ?? new();
    public static void SaveUsedBoosterInfo(UsedBoosterInfo info) => LocalSaveManager.I?.SetObject(KeyOf(LocalSaveManager.Key.USEDBOOSTERINFO), info);
    public static void DeleteUsedBoosterInfo() => LocalSaveManager.I?.DeleteKey(KeyOf(LocalSaveManager.Key.USEDBOOSTERINFO));
}
