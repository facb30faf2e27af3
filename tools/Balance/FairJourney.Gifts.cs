using Fernwick;

namespace Balance;

sealed partial class FairJourney
{
    /// Takes what waits, as somebody does who comes into the fair.
    void TakeGifts(bool isReturn)
    {
        if (MainAssetCommon.HasMilestoneReward(Global.ServerUserInfo!)) Take("milestones", () => Ask(ProtocolID.GetLevelMilestoneReward, new Protocol_GetLevelMilestoneReward.RequestParam()));
        if (isReturn) Take("daily bonus", () => Ask(ProtocolID.ClaimDailyBonusReward, new Protocol_ClaimDailyBonusReward.RequestParam()));
        if (Record.IsOpenContents(ContentsOpenType.SingleQuest) && Record.singleQuest is { isRewarded: false } quest && quest.IsAchieved())
            Take("wishes", () => Ask(ProtocolID.ClaimSingleQuest, new Protocol_ClaimSingleQuest.RequestParam { missionUID = quest.UID }));
        if (Record.IsOpenContents(ContentsOpenType.BasicMission)) TakeMissions();
        if (Record.IsOpenContents(ContentsOpenType.Bingo)) TakeBingo();
        if (Record.IsOpenContents(ContentsOpenType.NeverEndingParade))
            for (var id = Record.GetCurrNeverEndingParadeID(); id != 0; id = Record.GetCurrNeverEndingParadeID())
                Take("parade", () => Ask(ProtocolID.ObtainNeverEndingParade, new Protocol_ObtainNeverEndingParade.RequestParam { neverEndingParadeID = id }));
        TakeSeason();
        CompeteInLeague();
        CompeteInRace();
    }

    void TakeMissions()
    {
        Global.ChangeUserInfo(static user => user.lastShownBasicMissionProgress = Record.basicMissionData.currentMissionData?.progress ?? 0);
        Ask(ProtocolID.CheckRefreshBasicMission, new Protocol_CheckRefreshBasicMission.RequestParam());
        while (Record.basicMissionData is { ID: not 0, currentMissionData: { isRewarded: false } mission } && mission.IsAchieved())
            Take("missions", () => Ask(ProtocolID.BasicMissionGetReward, new Protocol_BasicMissionGetReward.RequestParam()));
    }

    /// Plays for what the board recommends.
    void TakeBingo()
    {
        var bingo = Record.bingoMissionData!;
        if (bingo.GetPlayingMissionData() is { isRewarded: false } cell && cell.IsAchieved())
            Take("bingo", () => Ask(ProtocolID.ClaimBingoMissionCellReward, new Protocol_ClaimBingoMissionCellReward.RequestParam { bingoMissionUID = bingo.UID, coord = cell.coord }));
        if (Record.bingoMissionData!.HasBingoMissionLineReward(NetworkLogic.GetBingoMissionProgressInfo(Record.bingoMissionData!)))
            Take("bingo", () => Ask(ProtocolID.ClaimBingoMissionReward, new Protocol_ClaimBingoMissionReward.RequestParam { bingoMissionUID = bingo.UID }));
        bingo = Record.bingoMissionData!;
        if (!bingo.IsBingoMissionRewardedMax() && !bingo.HasPlayingMission() && MainAssetCommon.FindRecommendedCell(bingo, World.Random) is { } next)
            Ask(ProtocolID.ChangePlayingBingoMissionCoord, new Protocol_ChangePlayingBingoMissionCoord.RequestParam { playingMissionCoord = next.coord });
    }

    // ---- the season

    void TakeSeason()
    {
        var events = Global.ContentsEventManager;
        events.Refresh(GameTimeManager.Now);
        foreach (var logic in events.Activated.ToArray())
        {
            if (!logic.IsStarted) Ask(ProtocolID.StartContentEvent, new AContentEventProtocol.RequestParam { contentsEventID = logic.ID, startTimeTick = logic.StartTicks });
            if (logic is GeneralContentEventFrameDealLogic picture) Unwrap(picture);
            else while (logic.RewardCount > 0)
            {
                var id = logic.Info!.IsCompletedButDidNotReceiveFinalReward() ? ProtocolID.GetFinalRewardContentEvent : ProtocolID.GetRewardContentEvent;
                Take("season", () => Ask(id, new AContentEventProtocol.RequestParam { contentsEventID = logic.ID, startTimeTick = logic.StartTicks }));
            }
        }
        events.Refresh(GameTimeManager.Now);
    }

    void Unwrap(GeneralContentEventFrameDealLogic picture)
    {
        foreach (var frame in picture.WrappedFrames.Where(static frame => frame.IsFreeItem).ToArray())
            Take("season", () => Ask(ProtocolID.PurchaseContentEvent, new Protocol_ContentEventPurchase.RequestParam { contentsEventID = picture.ID, startTimeTick = picture.StartTicks, order = frame.order }));
    }

    // ---- contests with the crowd

    static ServerUserData.AsyncMultiPlayData Contests => Global.ServerUserInfo!.multiPlayInfo;

    void CompeteInLeague()
    {
        var league = Global.MultiPlayManager.ForestLeague;
        if (MainAssetCommon.GetForestLeagueStage(Global.ServerUserInfo!) == ForestLeagueStage.Over && IsAnswered(onEnd => league.Fetch(FetchData.InTheFair, onEnd)))
            Take("league", () => Ask(ProtocolID.ForestLeagueGetReward, new Protocol_ForestLeagueGetReward.RequestParam { rank = Contests.CalculateForestLeagueRanking() }));
        if (MainAssetCommon.GetForestLeagueStage(Global.ServerUserInfo!) == ForestLeagueStage.Lapsed)
            Ask(ProtocolID.ForestLeagueProgressSequence, new Protocol_ForestLeagueProgressSequence.RequestParam { nextSeq = ForestLeagueSequence.None });
        if (MainAssetCommon.GetForestLeagueStage(Global.ServerUserInfo!) != ForestLeagueStage.Open || !IsAnswered(onEnd => league.Prepare(FetchData.InTheFair, false, onEnd))) return;
        ServerUserData.AsyncMultiPlayData.GetForestLeagueContentsCycleTime(GameTimeManager.Now, out var from, out var to);
        Take("league", () => Ask(ProtocolID.ForestLeagueProgressSequence, new Protocol_ForestLeagueProgressSequence.RequestParam { nextSeq = ForestLeagueSequence.IsPlaying, leagueStart = from, leagueEnd = to }));
    }

    /// Those who keep to the player's pace are asked for after each level.
    void CompeteInRace()
    {
        var race = Global.MultiPlayManager.PonyRace;
        if (MainAssetCommon.GetPonyRaceStage(Global.ServerUserInfo!) is PonyRaceStage.Running or PonyRaceStage.Over) IsAnswered(onEnd => race.Fetch(FetchData.AfterLevel with { dataLifeTime = 0 }, onEnd));
        if (MainAssetCommon.GetPonyRaceStage(Global.ServerUserInfo!) == PonyRaceStage.Over)
            Take("races", () => Ask(ProtocolID.PonyRaceGetReward, new Protocol_PonyRaceGetReward.RequestParam { rank = Contests.CalculatePonyRaceRanking() }));
        if (MainAssetCommon.GetPonyRaceStage(Global.ServerUserInfo!) != PonyRaceStage.Open || !IsAnswered(onEnd => race.Prepare(FetchData.InTheFair, false, onEnd))) return;
        ServerUserData.AsyncMultiPlayData.GetPonyRaceContentsCycleTime(GameTimeManager.Now, out var from, out _);
        Ask(ProtocolID.PonyRaceProgressSequence, new Protocol_PonyRaceProgressSequence.RequestParam { nextSeq = PonyRaceSequence.IsPlaying, raceStartTick = from.Ticks });
    }

    /// The cloud thinks on other threads.
    bool IsAnswered(Action<Action<bool>> question)
    {
        bool? answer = null;
        question(isDone => answer = isDone);
        for (; answer is null; Thread.Yield()) World.Step(1 / 60f);
        Step();
        return answer.Value;
    }
}
