namespace Fernwick;

/// A square board of missions. Its full lines pay rewards.
public sealed class BingoMissionData
{
    [FireStoreField(0)] public uint UID;
    [FireStoreField(1)] public int ID;
    [FireStoreField(2)] public long startTimeTicks;
    [FireStoreField(3)] public int boardSize;
    [FireStoreField(4)] public List<int>? rewardedLineList;
    [FireStoreField(5)] public long rewardedTimeTicks;
    [FireStoreField(6)] public List<MissionData>? missionDataList;
    [FireStoreField(7)] public Coord playingMissionCoord;
    [FireStoreField(8)] public long refreshAvailableTime;
    [FireStoreField(9)] public RefreshMissionType lastRefreshMissionType;
    [FireStoreField(10)] public int refreshCount;

    public MissionData? GetPlayingMissionData() => GetMissionData(playingMissionCoord);
    public MissionData? GetMissionData(Coord coord) => missionDataList?.Find(mission => mission.coord == coord);

    public BingoMissionData Clone() => FireStoreExtension.Copy(this);

    /// The mission of one cell.
    public sealed class MissionData : ServerUserData.MissionData
    {
        [FireStoreField(101)] public Coord coord;
        [FireStoreField(102)] public int rewardID;

        public override MissionData Clone() => (MissionData)MemberwiseClone();
    }
}

/// Which lines of a bingo board are full. Made by the rules when asked for, and never stored.
public sealed class BingoMissionProgressInfo
{
    public List<int>? completedLineList_vertical, completedLineList_horizontal;
    public List<int>? completedButNotRewardedLineList_vertical, completedButNotRewardedLineList_horizontal;

    public int GetCompletedCount() => (completedLineList_vertical?.Count ?? 0) + (completedLineList_horizontal?.Count ?? 0);
}
