namespace Fernwick;

public sealed partial class PlayerRecord
{
    [Field(2012)] public BingoMissionData? bingoMissionData;

    public sealed partial class OtherRunsData
    {
        [Field(3)] public BingoMissionData? bingo;
    }
}

public sealed partial class PlayerView
{
    public BingoMissionData? BingoMissionData => Record.bingoMissionData;
}

public sealed partial class PlayerNotes
{
    public uint showRefreshBingoMissionUID;
    public uint showProgressBingoMissionCellUID;
    public int showProgressBingoMissionCellProgress;
    public long bingoTicksForLog;
    public int bingoClearCountTodayForLog;
    public int bingoCellClearCountTodayForLog;

    public bool ShowRefreshBingoMission(uint uid) => uid == showRefreshBingoMissionUID;
    public void ResetShowRefreshBingoMission() => showRefreshBingoMissionUID = 0;
}
