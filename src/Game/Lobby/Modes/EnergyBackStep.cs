namespace Fernwick;

/// Energy that has come back while the player was away is seen to arrive on the way to the island, once a day.
public sealed class EnergyBackStep : ALobbyStep
{
    /// Less than this comes back in a short break.
    const int Least = 10;

    /// What is still to arrive there; the counter leaves it out until then.
    public static int Waiting => Global.TemporaryInfoManager.energyBack is >= Least and var energy
        && Global.Notes!.energyBackDay != Today && Global.Player is { } player && player.IsOpenContents(ContentsOpenType.Merge)
        && !player.IsIslandClear(player.CurrentEpisodeID) ? energy : 0;

    static int Today => Calendar.LocalDayOf(GameTimeManager.UtcNow);

    public override IEnumerator<Wait> Process()
    {
        var energy = Waiting;
        Global.TemporaryInfoManager.energyBack = 0;
        if (energy == 0) yield break;
        Global.ChangeNotes(static notes => notes.energyBackDay = Today);
        yield return World.Root.Find<UIEnterMergeModeIcon>()!.Welcome(energy);
    }
}

public sealed partial class PlayerNotes
{
    /// Of the player's calendar, when energy was last seen to come back.
    public int energyBackDay;
}

public sealed partial class TemporaryInfoManager
{
    /// Energy that time has brought since the player was last here, until it is shown.
    public int energyBack;
}
