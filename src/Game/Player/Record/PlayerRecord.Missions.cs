namespace Fernwick;

public sealed partial class PlayerRecord
{
    /// <summary>A mission that the player works on. Its goal is in the table row with its ID.</summary>
    public class MissionData
    {
        [Field(0)] public uint UID;
        [Field(1)] public int ID;
        [Field(2)] public int progress;
        [Field(3)] public long addedTicks;
        [Field(4)] public bool isRewarded;
        [Field(5)] public bool isAchieved;

        /// <summary>Percentage of the row's count that the mission asks for; 0 means 100.</summary>
        [Field(6)] public int size;

        /// <summary>Returns the row with the count that this mission asks for.</summary>
        public Fernwick.MissionData? GetRow() => DataManager.I.GetMissionData(ID)?.WithSize(size);

        public virtual MissionData Clone() => (MissionData)MemberwiseClone();
    }
}
