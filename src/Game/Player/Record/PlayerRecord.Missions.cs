namespace Fernwick;

public sealed partial class PlayerRecord
{
    /// A goal that the player works on. What it asks for stands in the table row with its ID.
    public class MissionData
    {
        [Field(0)] public uint UID;
        [Field(1)] public int ID;
        [Field(2)] public int progress;
        [Field(3)] public long addedTicks;
        [Field(4)] public bool isRewarded;
        [Field(5)] public bool isAchieved;

        /// It asks for so many percent of what its row says; 0 for as much as that.
        [Field(6)] public int size;

        /// What it asks for.
        public Fernwick.MissionData? GetRow() => DataManager.I.GetMissionData(ID)?.WithSize(size);

        public virtual MissionData Clone() => (MissionData)MemberwiseClone();
    }
}
