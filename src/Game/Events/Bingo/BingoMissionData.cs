namespace Fernwick;

/// <summary>A square board of missions. Full rows and columns bring rewards.</summary>
public sealed class BingoMissionData : IRun
{
    [Field(0)] public uint UID;
    [Field(1)] public int ID;
    [Field(2)] public long startTicks;
    [Field(3)] public int boardSize;
    [Field(4)] public List<int>? rewardedLineList;
    [Field(5)] public long rewardedTicks;
    [Field(6)] public List<MissionData>? missionDataList;
    [Field(7)] public Coord playingMissionCoord;

    /// <summary>When the player can swap the board again, in UTC ticks.</summary>
    [Field(8)] public long refreshAvailableTime;

    /// <summary>Origin of this board: swapped by the player for free or for coins, or made by the game.</summary>
    [Field(9)] public RefreshMissionType lastRefreshMissionType;
    [Field(10)] public int refreshCount;

    (long UID, long Start) IRun.Beginning => (UID, startTicks);
    public MissionData? GetPlayingMissionData() => GetMissionData(playingMissionCoord);
    public MissionData? GetMissionData(Coord coord) => missionDataList?.Find(mission => mission.coord == coord);

    public MissionData? GetMissionDataByUID(uint uid) => missionDataList?.Find(mission => mission.UID == uid);

    /// <summary>The mission of one cell.</summary>
    public sealed class MissionData : PlayerRecord.MissionData
    {
        [Field(101)] public Coord coord;
        [Field(102)] public int rewardID;

        public override MissionData Clone() => (MissionData)MemberwiseClone();
    }
}

/// <summary>The full lines of a bingo board. Computed when needed, and never stored.</summary>
public sealed class BingoMissionProgressInfo
{
    public List<int>? completedLineList_vertical, completedLineList_horizontal;
    public List<int>? completedButNotRewardedLineList_vertical, completedButNotRewardedLineList_horizontal;

    public int GetCompletedCount() => (completedLineList_vertical?.Count ?? 0) + (completedLineList_horizontal?.Count ?? 0);
    public int GetCompletedButNotRewardedCount() =>
        (completedButNotRewardedLineList_vertical?.Count ?? 0) + (completedButNotRewardedLineList_horizontal?.Count ?? 0);
}
