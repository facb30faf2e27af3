namespace Fernwick;

using Key = DataManager.Key;

public static class PonyRaceLookups
{
    public static PonyRaceRewardData? GetPonyRaceBaseRewardData(this DataManager dataManager, int rank) =>
        dataManager.FindData<PonyRaceRewardData>(Key.PonyRaceRewardData, row => row.rewardType == PonyRaceRewardType.BaseReward && row.value == rank);

    /// <summary>Returns the row for this number of victories in a row, or the row for the largest number if there is none.</summary>
    public static PonyRaceRewardData? GetPonyRaceRewardDataByWinnersStreak(this DataManager dataManager, int winnersStreak)
    {
        var rows = dataManager.FindDataList<PonyRaceRewardData>(Key.PonyRaceRewardData,
            static row => row.rewardType == PonyRaceRewardType.WinnersStreak);
        return rows.Find(row => row.value == winnersStreak) ?? rows.MaxBy(static row => row.value);
    }

    /// <summary>Returns the key of the text that says whether one more victory in a row brings a larger reward.</summary>
    public static string GetPonyRaceStreakHint(this DataManager dataManager, int winnersStreak) =>
        dataManager.GetPonyRaceRewardDataByWinnersStreak(int.MaxValue)?.value > winnersStreak ? "pony_race.streak_desc" : "pony_race.streak_best";

    /// <summary>Returns the extra reward for a first place after this many earlier victories in a row.
    /// Null without earlier victories, and for other places.</summary>
    public static GameRewardData? GetPonyRaceStreakReward(this DataManager dataManager, int rank, int winnersStreak) =>
        rank == ContestManager.WinnerRank && winnersStreak > 0
            ? dataManager.GetRewardData(dataManager.GetPonyRaceRewardDataByWinnersStreak(winnersStreak)?.rewardID ?? 0) : null;
}
