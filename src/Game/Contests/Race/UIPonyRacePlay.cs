namespace Fernwick;

/// <summary>Invites to a race. Opened during a race, it only shows the prizes.</summary>
public sealed class UIPonyRacePlay : AUIContestStart
{
    public sealed record Param(bool IsOnlyInfo);

    Text _txtDescription = null!;
    Node _join = null!, _ok = null!;

    UIStreakMedal _streak = null!;
    readonly List<UIRewardRow> _rewards = [];

    public override PopupID PopupID => PopupID.PonyRacePlay;
    protected override AMatching Matching => Global.ContestManager.PonyRace;

    protected override void OnUISetInfo()
    {
        var isOnlyInfo = GetParam() is Param { IsOnlyInfo: true };
        (_join.Active, _ok.Active) = (!isOnlyInfo, isOnlyInfo);
        var streak = Global.Player!.Contests.ponyRaceData.winnersStreak;
        _streak.Node.Active = !isOnlyInfo && streak > 0;
        _streak.SetInfo(streak);
        PlayerRecord.ContestData.GetPonyRaceContentsCycleTime(ContestManager.SyncedNow, out _, out var end);
        _timer.SetEnd(isOnlyInfo ? 0 : ContestManager.ToGameTicks(end.Ticks));
        _txtDescription.Value = StringDataManager.I.GetString("pony_race.start_desc", ConstDataManager.I.Data.ponyRaceObjectiveCount);
        // The time limit is only for the start. A race that has begun has none.
        _txtDescription.Value += isOnlyInfo ? PonyRaceStandings.DescribeWhatCounts(Global.Player!)
            : "\n" + StringDataManager.I.GetString(
                Global.Player!.Contests.ponyRaceData.companyChange > 0 ? "contest.company" : "pony_race.start_in_time");
        for (var i = 0; i < _rewards.Count; i++) _rewards[i].SetInfo(FindReward(i + 1, streak));
    }

    /// <summary>Returns the prize for a place together with the extra reward for the streak, as this player will get them.</summary>
    static GameRewardData FindReward(int rank, int streak)
    {
        var reward = DataManager.I.GetRewardData(DataManager.I.GetPonyRaceBaseRewardData(rank)?.rewardID ?? 0);
        GameRewardData?[] parts = [reward, DataManager.I.GetPonyRaceStreakReward(rank, streak)];
        return GameRewardData.SumOf(parts.OfType<GameRewardData>().Select(Global.Player!.Record.AsGiven));
    }

    void OnBtnWinnerStreak() => PopupManager.I.Push(PopupID.PonyRaceWinnerGuide);

    protected override bool IsOpen => PonyRaceStandings.GetPonyRaceStage(Global.Player!) == PonyRaceStage.Open;
    protected override void ShowClosed() => PonyRaceStep.ShowClosed();

    protected override Wait Enter()
    {
        PlayerRecord.ContestData.GetPonyRaceContentsCycleTime(ContestManager.SyncedNow, out var start, out _);
        var request = new Protocol_PonyRaceProgressSequence.RequestParam { nextSeq = PonyRaceSequence.IsPlaying, raceStartTicks = start.Ticks };
        return ProtocolManager.I.Ask<AResponseParam>(ProtocolID.PonyRaceProgressSequence, request, _ =>
        {
            PonyRaceLogs.SendPonyRaceLog(Global.Player!.Contests, ContentProgressType.Start, 0);
            Pop();
        });
    }

    protected override bool OnPlayAuto(AutoPlayData autoPlayData)
    {
        if (!_ok.Active) return base.OnPlayAuto(autoPlayData);
        Pop();
        return true;
    }
}
