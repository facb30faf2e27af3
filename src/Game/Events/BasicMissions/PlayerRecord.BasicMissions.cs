namespace Fernwick;

public sealed partial class PlayerRecord
{
    [Field(2020)] public BasicMissionData basicMissionData = new();

    public sealed partial class OtherRunsData
    {
        [Field(2)] public BasicMissionData? missions;
    }

    /// <summary>A chain of missions, one after the other.</summary>
    public sealed class BasicMissionData : IRun
    {
        [Field(0)] public uint UID;
        [Field(1)] public int ID;

        /// <summary>In a new record, this has the class of a bingo cell, whose additional fields stay empty.
        /// Once tasks have begun, it has the base class.</summary>
        [Field(2)] public MissionData? currentMissionData = new BingoMissionData.MissionData();

        /// <summary>-1 before the first mission.</summary>
        [Field(3)] public int currentSequence = -1;
        [Field(4)] public int remainingProgress;
        [Field(5)] public long basicMissionEndTicks;
        [Field(6)] public long startTicks;

        (long UID, long Start) IRun.Beginning => (UID, startTicks);

        /// <summary>Returns the number of missions whose reward is collected.</summary>
        public int CountDone() => currentSequence + (currentMissionData is { isRewarded: true } ? 1 : 0);

        public bool IsPlaying() => UID != 0 && currentMissionData is { isRewarded: false };
    }
}

public sealed partial class PlayerView
{
    public PlayerRecord.BasicMissionData BasicMissionData => Record.basicMissionData;
}

public sealed partial class PlayerNotes
{
    public int lastShownBasicMissionProgress;
    public uint currentBasicMissionUID;

    /// <summary>Missions that were done in the last chain. Kept until the new one is introduced.</summary>
    public int basicMissionsDoneBefore;
    public bool isShownBasicMissionOnGoingPopup;
}
