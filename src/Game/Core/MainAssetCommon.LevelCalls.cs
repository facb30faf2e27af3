namespace Fernwick;

/// Settles the end of a level with the player's record.
public static partial class MainAssetCommon
{
    public static void CallProtocol_EndInGame(InGameManager level, ResultID resultID, InGameFailType failType, Action<int, int, int, List<(uint, int)>?> onEnd) => onEnd(0, 0, 1, null);
}
