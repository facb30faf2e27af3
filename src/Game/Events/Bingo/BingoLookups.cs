namespace Fernwick;

public static class BingoLookups
{
    public static BingoMissionRewardData? GetBingoMissionRewardData(this DataManager dataManager, MissionDifficultyType difficulty) =>
        dataManager.GetData<BingoMissionRewardData>(difficulty);
}
