namespace Fernwick;

using Key = DataManager.Key;

public static partial class DataManagerExtension
{
    // ---- tests

    public static CheatData? GetCheatData(this DataManager dataManager, string command) => dataManager.GetData<CheatData>(Key.CheatData, command);
}
