namespace Fernwick;

public sealed class UIForestLeagueStart : AUIContestStart
{
    UIRewardRow _reward = null!;
    UIForestLeagueStreak _streak = null!;
    Text _txtDescription = null!;

    public override PopupID PopupID => PopupID.ForestLeagueStart;
    protected override AMatching Matching => Global.ContestManager.ForestLeague;
    static GameRewardData StartReward => DataManager.I.GetRewardData(ConstDataManager.I.Data.forestLeagueStartRewardID)!;

    protected override void OnUISetInfo()
    {
        PlayerRecord.ContestData.GetForestLeagueContentsCycleTime(ContestManager.SyncedNow, out _, out var end);
        _timer.SetEnd(ContestManager.ToGameTicks(end.Ticks));
        _reward.SetInfo(StartReward);
        _streak.SetInfo();
        _txtDescription.Key = Global.Player!.Contests.forestLeagueData.companyChange switch
        {
            > 0 => "contest.company",
            < 0 => "league.quieter",
            _ => _streak.Node.Active ? "league.streak_desc" : "league.start_desc",
        };
    }

    protected override bool IsOpen => ForestLeagueStandings.GetForestLeagueStage(Global.Player!) == ForestLeagueStage.Open;
    protected override void ShowClosed() => ForestLeagueStep.ShowClosed();
    protected override Wait Enter() => Enter(() => Pop(), UIReward.PlacesIn(_reward.Node));
    void OnBtnInfo() => PopupManager.I.Push(PopupID.ForestLeagueGuide);

    /// <summary>Enters the league, and shows the reward for joining. For a returning player, the levels won since the last visit to the fair count,
    /// too. `places`: where the invitation shows the parts of the reward, so that they fly off from there.</summary>
    public static Wait Enter(Action? onEntered = null, Dictionary<RewardIconType, Vector2>? places = null)
    {
        PlayerRecord.ContestData.GetForestLeagueContentsCycleTime(ContestManager.SyncedNow, out var start, out var end);
        var request = new Protocol_ForestLeagueProgressSequence.RequestParam { nextSeq = ForestLeagueSequence.IsPlaying, leagueStart = start,
            leagueEnd = end, isAutoAttended = Global.Player!.Contests.IsRequestedLeagueForAutoAttend() };
        return ProtocolManager.I.Ask<AResponseParam>(ProtocolID.ForestLeagueProgressSequence, request, _ =>
        {
            ForestLeagueLogs.SendForestLeagueLog(Global.Player!.Contests, ContentProgressType.Start, 0);
            onEntered?.Invoke();
            UIReward.Show(StringDataManager.I.GetString("league.start_reward"), StartReward, new() { IsClaimed = true, Places = places });
        });
    }
}
