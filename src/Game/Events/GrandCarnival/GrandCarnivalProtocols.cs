namespace Fernwick;

/// <summary>Begins a new run of the carnival.</summary>
public sealed class Protocol_RefreshGrandCarnival : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.RefreshGrandCarnival;
    protected override bool IsDeed(ARequestParam request, AResponseParam response) => false;

    public sealed class RequestParam : ARequestParam;

    public sealed class ResponseParam : AResponseParam;

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        var isUnderWay = GrandCarnivalRules.IsUnderWay(record!.grandCarnivalPlayData);
        GrandCarnivalRules.RefreshGrandCarnival(record!, now);
        var uid = record!.grandCarnivalPlayData!.UID;
        Global.ChangeNotes(notes => notes.NoteNewGrandCarnival(uid, isUnderWay));
        return new ResponseParam { record = record };
    }
}

/// <summary>Pays a won level of the carnival. After the last level, also unlocks the skills of all its levels for the player. Players who have won
/// all main levels then get the next wagons at once.</summary>
public sealed class Protocol_ClearGrandCarnivalLevel : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.ClearGrandCarnivalLevel;

    public sealed class RequestParam : ARequestParam;

    public sealed class ResponseParam : AResponseParam
    {
        public int addedCoin_SuccessRewardCoin;
        public RewardBoxLevel rewardBoxLevel;
        public GameRewardData? rewardData;
    }

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        var response = new ResponseParam { record = record, addedCoin_SuccessRewardCoin = record!.remainObtainedCoin };
        if (record.grandCarnivalPlayData is null)
        {
            Log.Error("Protocol", "grandCarnivalPlayData is null");
            GrandCarnivalRules.RefreshGrandCarnival(record, now);
        }
        if (record.grandCarnivalPlayData is { remainObtainedStar: > 0 } run) ClearLevel(record, run, response, now);
        record.CreditRemaining();
        return response;
    }

    /// <summary>The wagons pay the rewards that they have shown from the beginning, even if the tables have changed since.</summary>
    static void ClearLevel(PlayerRecord record, GrandCarnivalPlayData run, ResponseParam response, DateTime now)
    {
        if (run.GetCurrLevelData() is not { } won)
        {
            Log.Error("Protocol", $"LevelCategoryStageLevelData is null. currStage:{run.currStage}, currLevel:{run.currLevel}");
            (run.currStage, run.currLevel) = (1, 1);
            won = run.GetCurrLevelData();
        }
        if (won is not null && DataManager.I.GetRewardData(won.rewardID) is { } reward)
            record.ApplyRewardData(response.rewardData = reward, false);
        response.rewardBoxLevel = won?.rewardBoxLevel ?? RewardBoxLevel.None;
        run.remainObtainedStar = 0;
        if (run.GoNextLevel()) return;

        if (!run.hasSmallPresents) run.finishedTicks = now.Ticks;
        record.contests.grandCarnivalClearCount++;
        foreach (var stage in run.stageDataList)
            foreach (var level in stage.levelDataList) record.UnlockSkill(level.skillID);
        if (GrandCarnivalRules.CheckRefreshGrandCarnival(record, now)) Global.ChangeNotes(notes => notes.NoteNewGrandCarnival(run.UID, false));
    }
}
