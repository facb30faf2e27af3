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
    public BingoMissionData? BingoMissionInfo => Record.bingoMissionData;
}
