namespace Fernwick;

/// <summary>Changes the record by a line that a developer has typed, such as "setgold 500".</summary>
public sealed partial class Protocol_Cheat : AProtocol
{
    /// <summary>Reward of "receivereward" if the line names none.</summary>
    public const int TestRewardID = 90000001;

    /// <summary>Changes the record. Returns false for a wrong line, and then leaves the record as it is.</summary>
    delegate bool Change(CheatLine line, PlayerRecord record, DateTime now);

    static readonly Dictionary<string, Change> _changes = new()
    {
        ["setbooster"] = SetBooster, ["setpreplaybooster"] = SetPrePlayBooster,
        ["setlife"] = SetLife, ["setheart"] = SetLife, ["setcoin"] = SetCoin, ["setgold"] = SetCoin,
        ["setstar"] = SetStar, ["setticket"] = SetTicket, ["setenergy"] = SetEnergy, ["setsurplusheart"] = SetSurplusHeart,
        ["settimebaseditem"] = SetTimeBasedItem, ["addtimebaseditem"] = AddTimeBasedItem, ["clearalltimebaseditem"] = ClearAllTimeBasedItem,
        ["receivereward"] = ReceiveReward, ["addcustomrewardid"] = AddCustomRewardID, ["unlockskill"] = UnlockSkill,
        ["showgetcsreward"] = ShowGetCSReward,

        ["changelevel"] = ChangeLevel, ["setwinningstreak"] = SetWinningStreak,
        ["setwinningstreakforpreplaybooster"] = SetWinningStreakForPrePlayBooster,
        ["setwinstreakscore"] = SetWinStreakScore, ["setlosestreak"] = SetLoseStreak, ["setlosestreakscore"] = SetLoseStreakScore,
        ["settrydifficultysignedindex"] = SetTryDifficultySignedIndex,

        ["setbingomissionachieved"] = SetBingoMissionAchieved, ["setsinglequestachieved"] = SetSingleQuestAchieved,
        ["setbasicmissionachieved"] = SetBasicMissionAchieved, ["setparadeachieved"] = SetParadeAchieved,
        ["refreshbingomission"] = RefreshBingoMission,
        ["refreshgrandcarnival"] = RefreshGrandCarnival, ["changegrandcarnivallevel"] = ChangeGrandCarnivalLevel,
        ["refreshallstararena"] = RefreshAllStarArena, ["refreshallstararenalevels"] = RefreshAllStarArenaLevels,
        ["setallstararenaround"] = SetAllStarArenaRound, ["setmyallstararenadata"] = SetMyAllStarArenaData,
        ["resetmergespawnercooltime"] = ResetMergeSpawnerCooltime, ["changeepisode"] = ChangeEpisode,
    };

    public override ProtocolID ProtocolID => ProtocolID.Cheat;

    public sealed class RequestParam : ARequestParam
    {
        public string cheat = "";
    }

    public sealed class ResponseParam : AResponseParam;

    public static bool Knows(string command) => _changes.ContainsKey(command);

    /// <summary>Splits the line at each blank. So two blanks in a row give an empty word, which is no number.</summary>
    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        if (GameBuild.IsRelease()) return new ResponseParam { errorCode = ProtocolErrorCode.Fail };
        var line = new CheatLine(((RequestParam)request).cheat.Trim().Split((char[]?)null));
        return _changes.TryGetValue(line.Command, out var change) && change(line, record!, now)
            ? new ResponseParam { record = record } : new ResponseParam { errorCode = ProtocolErrorCode.InvalidCheat };
    }
}

/// <summary>For developers: sets the number of a booster while a level is played.</summary>
public sealed class Protocol_Cheat_InGameBooster : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.Cheat_InGameBooster;

    public sealed class RequestParam : ARequestParam
    {
        public int boosterID, boosterCount;
    }

    public sealed class ResponseParam : AResponseParam;

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        if (GameBuild.IsRelease()) return new ResponseParam { errorCode = ProtocolErrorCode.Fail };
        var own = (RequestParam)request;
        if (own.boosterID == 0 || own.boosterCount < 0) return new ResponseParam { errorCode = ProtocolErrorCode.InvalidCheat };
        record!.rewardedUserAssetData.SetBoosterData(own.boosterID, own.boosterCount);
        return new ResponseParam { record = record };
    }
}
