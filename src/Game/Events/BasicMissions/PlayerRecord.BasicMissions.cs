namespace Fernwick;

public sealed partial class PlayerRecord
{
    [Field(2020)] public BasicMissionData basicMissionData = new();

    public sealed partial class OtherRunsData
    {
        [Field(2)] public BasicMissionData? missions;
    }

    /// A chain of missions, one after the other.
    public sealed class BasicMissionData : IRun
    {
        [Field(0)] public uint UID;
        [Field(1)] public int ID;

        /// In a new record, this has the class of a bingo cell, whose additional fields stay empty. Once tasks have begun, it has the base class.
        [Field(2)] public MissionData? currentMissionData = new BingoMissionData.MissionData();

        /// -1 before the first mission.
        [Field(3)] public int currentSequence = -1;
        [Field(4)] public int remainingProgress;
        [Field(5)] public long basicMissionEndTicks;
        [Field(6)] public long startTicks;

        (long UID, long Start) IRun.Beginning => (UID, startTicks);

        /// Returns the number of missions whose reward is collected.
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

    /// Missions that were done in the last chain. Kept until the new one is introduced.
    public int basicMissionsDoneBefore;
    public bool isShownBasicMissionOnGoingPopup;
}
