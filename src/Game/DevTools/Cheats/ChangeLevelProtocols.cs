namespace Fernwick;

/// <summary>For developers: takes the player to another level.</summary>
public sealed class Protocol_ChangeLevel : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.ChangeLevel;

    public sealed class RequestParam : ARequestParam
    {
        public int levelID;
    }

    public sealed class ResponseParam : AResponseParam
    {
        public int levelID;
    }

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        if (GameBuild.IsRelease()) return new ResponseParam { errorCode = ProtocolErrorCode.Fail };
        var levelID = ((RequestParam)request).levelID;
        if (levelID == 0) return new ResponseParam { errorCode = ProtocolErrorCode.InvalidLevel };
        BeginAt(record!, levelID);
        return new ResponseParam { levelID = levelID };
    }

    /// <summary>Takes the player to this level. Losses at the old level don't count there, and a level in play is dropped.</summary>
    public static void BeginAt(PlayerRecord record, int level)
    {
        (record.level, record.isPlaying) = (level, false);
        var play = record.GetUserPlayData(LevelCategory.Main);
        (play.loseStreakCount, play.loseStreakScore, play.tryDifficultySignedIndex, play.arrivedTryDifficultySequenceEnd) = (0, 0, 0, false);
    }
}

/// <summary>For developers: takes the player to another group of levels.</summary>
public sealed class Protocol_ChangeLevelGroup : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.ChangeLevelGroup;

    public sealed class RequestParam : ARequestParam
    {
        public int levelGroupID;
    }

    public sealed class ResponseParam : AResponseParam
    {
        public int levelGroupID;
    }

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        if (GameBuild.IsRelease()) return new ResponseParam { errorCode = ProtocolErrorCode.Fail };
        var group = ((RequestParam)request).levelGroupID;
        if (group == 0) return new ResponseParam { errorCode = ProtocolErrorCode.InvalidLevelGroup };
        record!.levelGroupID = group;
        return new ResponseParam { levelGroupID = group };
    }
}
