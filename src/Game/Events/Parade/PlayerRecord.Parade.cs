namespace Fernwick;

public sealed partial class PlayerRecord
{
    /// The card that comes next; 0 when all are taken.
    [Field(115)] public int paradeID;
    [Field(116)] public long paradeStartTicks;

    /// What the player does for that card.
    [Field(2070)] public MissionData? paradeMission;

    /// Levels that were won while this parade passes, also before the player may see it. What the next one asks for goes by them.
    [Field(2071)] public int paradeWinCount;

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

    /// Of the player's calendar, when the parade last opened by itself for a wagon.
    public int paradeWagonShownDay;
}
