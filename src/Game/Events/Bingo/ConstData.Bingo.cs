namespace Fernwick;

public sealed partial class ConstData
{
    public int bingoMissionLineGoalCount;
    public int bingoMissionPaidRefreshCoolTime;
    [Dependency(DataManager.Key.GameRewardData)] public int bingoMissionCellRewardID;
    public int bingoRefreshCoinPrice;
    public int bingoRefreshCountMaxPerDay;
    [Dependency(DataManager.Key.MissionData)] public int[] firstBingoMissionSet = [];
    [Dependency(DataManager.Key.GameRewardData)] public int[] bingoLineRewardList = [];
}
