namespace Fernwick;

public static partial class MainAssetCommon
{
    /// What a row of the cheat table needs to be offered in this build.
    public static int GetCheatLevel() => int.MaxValue;
}
