namespace Fernwick;

using Key = DataManager.Key;

public static class RaceLookups
{
    public static PonyRaceRewardData? GetPonyRaceBaseRewardData(this DataManager dataManager, int rank) =>
        dataManager.FindData<PonyRaceRewardData>(Key.PonyRaceRewardData, row => row.rewardType == PonyRaceRewardType.BaseReward && row.value == rank);

    /// A streak without a row of its own gets the reward of the longest one.
    public static PonyRaceRewardData? GetPonyRaceRewardDataByWinnersStreak(this DataManager dataManager, int winnersStreak)
    {
        var rows = dataManager.FindDataList<PonyRaceRewardData>(Key.PonyRaceRewardData,
            static row => row.rewardType == PonyRaceRewardType.WinnersStreak);
        return rows.Find(row => row.value == winnersStreak) ?? rows.MaxBy(static row => row.value);
    }

    /// What is said to those who have won so many in a row: the next victory brings more, as long as any does.
    public static string GetPonyRaceStreakHint(this DataManager dataManager, int winnersStreak) =>
        dataManager.GetPonyRaceRewardDataByWinnersStreak(int.MaxValue)?.value > winnersStreak ? "pony_race.streak_desc" : "pony_race.streak_best";

    /// What a victory brings beside its prize, after so many others in a row.
    public static GameRewardData? GetPonyRaceStreakReward(this DataManager dataManager, int rank, int winnersStreak) =>
        rank == ContestManager.WINNER_RANK && winnersStreak > 0
            ? dataManager.GetRewardData(dataManager.GetPonyRaceRewardDataByWinnersStreak(winnersStreak)?.rewardID ?? 0) : null;
}
