namespace Fernwick;

public sealed partial class PlayerRecord
{
    /// The card that comes next; 0 when all are taken.
    [Field(115)] public int paradeID;
    [Field(116)] public long paradeStartTicks;

    /// What the player does for that card.
    [Field(2070)] public MissionData? paradeMission;

    /// What levels have brought for the wagon behind it, while that card waits to be taken.
    [Field(2361)] public MissionData? paradeMissionBehind;

    /// What each wagon of this parade asks for, as the player has read it from the beginning; 0 for nothing.
    [Field(2282)] public List<int> paradeMissionIDs = [];

    /// All its missions ask for so many percent of what their rows say.
    [Field(2114)] public int paradeSize;

    /// The wagon that was in front when the last one left with some that were still closed, and when that one began; 0 for none.
    [Field(2261)] public int missedParadeID;
    [Field(2262)] public long missedParadeStartTicks;

    public sealed partial class OtherRunsData
    {
        [Field(7)] public int paradeID;
        [Field(8)] public long paradeStartTicks;
    }
}

public sealed partial class PlayerNotes
{
    public long lastShowAppearParadeTicks;
    public long lastOpenedParadeTicks;
    public int lastShownParadeProgress;

    /// The beginning of the last one that has left unfinished, as far as the player has read so.
    public long toldMissedParadeTicks;
}
