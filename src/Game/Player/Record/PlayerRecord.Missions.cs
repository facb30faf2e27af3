namespace Fernwick;

public sealed partial class PlayerRecord
{
    /// A goal that the player works on. What it asks for stands in the table row with its ID.
    public class MissionData
    {
        [Field(0)] public uint UID;
        [Field(1)] public int ID;
        [Field(2)] public int progress;
        [Field(3)] public long addedTimeTick;
        [Field(4)] public bool isRewarded;
        [Field(5)] public bool isAchieved;

        public virtual MissionData Clone() => (MissionData)MemberwiseClone();
    }

    /// A chain of missions, one after the other.
    public sealed class BasicMissionData
    {
        [Field(0)] public uint UID;
        [Field(1)] public int ID;

        /// Of either class: only the fields of a plain mission count.
        [Field(2)] public MissionData? currentMissionData = new BingoMissionData.MissionData();

        /// -1 before the first mission.
        [Field(3)] public int currentSequence = -1;
        [Field(4)] public int remainingProgress;
        [Field(5)] public long basicMissionEndTimeTick;
        [Field(6)] public long startTimeTicks;

        public bool IsPlaying() => UID != 0 && currentMissionData is { isRewarded: false };
    }
}
