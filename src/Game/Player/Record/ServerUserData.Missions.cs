namespace Fernwick;

public sealed partial class ServerUserData
{
    /// A goal that the player works on. What it asks for stands in the table row with its ID.
    public class MissionData
    {
        [FireStoreField(0)] public uint UID;
        [FireStoreField(1)] public int ID;
        [FireStoreField(2)] public int progress;
        [FireStoreField(3)] public long addedTimeTick;
        [FireStoreField(4)] public bool isRewarded;
        [FireStoreField(5)] public bool isAchieved;

        public virtual MissionData Clone() => (MissionData)MemberwiseClone();
    }

    /// A chain of missions, one after the other.
    public sealed class BasicMissionData
    {
        [FireStoreField(0)] public uint UID;
        [FireStoreField(1)] public int ID;

        /// Of either class: only the fields of a plain mission count.
        [FireStoreField(2)] public MissionData? currentMissionData = new BingoMissionData.MissionData();

        /// -1 before the first mission.
        [FireStoreField(3)] public int currentSequence = -1;
        [FireStoreField(4)] public int remainingProgress;
        [FireStoreField(5)] public long basicMissionEndTimeTick;

        public bool IsPlaying() => UID != 0 && currentMissionData is { isRewarded: false };

        public BasicMissionData Clone()
        {
            var copy = (BasicMissionData)MemberwiseClone();
            copy.currentMissionData = currentMissionData?.Clone();
            return copy;
        }
    }
}
