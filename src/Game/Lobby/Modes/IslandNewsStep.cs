namespace Fernwick;

/// What time has brought to the island is told on the way there, in one bubble: what the new day has brought, and the energy that came back, which
/// arrives at once. Whoever has yet to be led there hears of it another time. Levels lead on to levels: whoever has won much energy there is called
/// once a day.
public sealed class IslandNewsStep : ALobbyStep
{
    /// Less than this comes back in a short break.
    const int LeastEnergy = 10;

    /// So many times what comes back by itself is plenty.
    const int Plenty = 2;

    /// What is still to arrive there; the counter leaves it out until then.
    public static int WaitingEnergy => Global.TemporaryInfoManager.energyBack is >= LeastEnergy and var energy
        && Global.Notes!.energyBackDay != Calendar.Today && Global.Player is { IsBuildingIsland: true } ? energy : 0;

    public override IEnumerator<Wait> Process()
    {
        var energy = WaitingEnergy;
        Global.TemporaryInfoManager.energyBack = 0;
        if (energy == 0 && WaitingGift == 0 && !HasPlenty || TutorialManager.HasLessonForFair) yield break;
        TellBeside(Way, () => Tell(energy));
        if (energy == 0) yield break;
        Global.ChangeNotes(static notes => notes.energyBackDay = Calendar.Today);
        yield return Way.BringBack(energy);
    }

    static UIEnterMergeModeIcon Way => World.Current.Root.Find<UIEnterMergeModeIcon>()!;

    static int WaitingGift =>
        Global.Player is { } player && Global.Notes!.toldIslandGiftDay != player.IslandGiftDay ? player.GetWaitingIslandGift() : 0;

    static bool HasPlenty => Global.Player is { IsBuildingIsland: true } player && Global.Notes!.calledToIslandDay != Calendar.Today
        && player.GetEnergy() >= Plenty * Refillable.Energy.GetMax(player.Record);

    static void Tell(int energy)
    {
        var (gift, player) = (WaitingGift, Global.Player!);
        // Who has been to the island meanwhile has seen it.
        if (energy == 0 && gift == 0 && !HasPlenty) return;
        Global.ChangeNotes(static notes => notes.calledToIslandDay = Calendar.Today);
        if (gift != 0) Global.ChangeNotes(notes => notes.toldIslandGiftDay = player.IslandGiftDay);
        var namesBuilding = World.Current.Root.Find<UIDailyBonusIcon>() is not { Named.Progress: IslandProgress };
        Way.Tell(gift, energy, namesBuilding ? IslandProgress.DescribeNearest(player) : null);
    }
}

public sealed partial class PlayerNotes
{
    // Days of the player's calendar: when energy was last seen to come back, of which day the present was told, and when the player was last called.
    public int energyBackDay, toldIslandGiftDay, calledToIslandDay;
}

public sealed partial class TemporaryInfoManager
{
    /// Energy that time has brought since the player was last here, until it is shown.
    public int energyBack;
}
