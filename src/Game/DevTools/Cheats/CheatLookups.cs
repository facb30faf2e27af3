namespace Fernwick;

using Key = DataManager.Key;

public static class CheatLookups
{
    public static CheatData? GetCheatData(this DataManager dataManager, string command) =>
        dataManager.FindData<CheatData>(Key.CheatData, row => row.ID.Equals(command, StringComparison.OrdinalIgnoreCase));
}
