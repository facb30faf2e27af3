namespace Fernwick;

/// <summary>Shows how many leagues in a row ended among the first places. A touch shows the reward for one more.</summary>
public sealed class UIForestLeagueStreak : Component
{
    UIStreakMedal _medal = null!;

    static int Streak => Global.Player!.Contests.forestLeagueData.streak;

    public void SetInfo()
    {
        Node.Active = Streak > 0;
        _medal.SetInfo(Streak);
    }

    void OnBtn()
    {
        if (DataManager.I.GetForestLeagueStreakReward(ContestManager.WinnerRank, Streak) is { } more)
            UIRewardTooltip.Show(DataManager.I.GetRewardData(more.rewardID)!, Node, DirectionFlag.Bottom,
                title: StringDataManager.I.GetString("league.streak_more"));
    }
}
