namespace Fernwick;

/// What time has brought to the island is told on the way there, in one bubble: what the new day has brought, and the energy that came back, which
/// arrives at once. Whoever has yet to be led there hears of it another time, and so does who is off to the next level, whose card would lie over the
/// words. Where there is much to do on the island, it calls who hasn't been there that day, once.
public sealed class IslandNewsStep : ALobbyStep
{
    /// Less than this comes back in a short break.
    public const int LeastEnergy = 10;

    /// What is still to arrive there; the counter leaves it out until then.
    public static int WaitingEnergy => Global.TemporaryInfoManager.energyBack is >= LeastEnergy and var energy
        && Global.Notes!.energyBackDay != Calendar.Today && Global.Player is { IsBuildingIsland: true } ? energy : 0;

    public override IEnumerator<Wait> Prepare()
    {
        // Players who have yet to be led to the island see the energy there.
        if (TutorialManager.HasLessonForFair) Global.TemporaryInfoManager.energyBack = 0;
        yield break;
    }

    protected override IEnumerable<Announcement> Announce(PlayerView player)
    {
        if ((WaitingEnergy != 0 || WaitingGift != 0 || IsWorthCall) && !TutorialManager.HasLessonForFair && Way.Node.IsActive)
            yield return HandOver(() => Wait.For(Arrive()));
    }

    IEnumerator<Wait> Arrive()
    {
        var energy = WaitingEnergy;
        Global.TemporaryInfoManager.energyBack = 0;
        if (Visit.Coming != Coming.Next) TellBeside(Way, () => Tell(energy));
        if (energy == 0) yield break;
        Global.ChangeNotes(static notes => notes.energyBackDay = Calendar.Today);
        yield return Way.BringBack(energy);
    }

    static UIEnterMergeModeIcon Way => World.Current.Root.Find<UIEnterMergeModeIcon>()!;

    static int WaitingGift =>
        Global.Player is { } player && Global.Notes!.toldIslandGiftDay != player.IslandGiftDay ? player.GetWaitingIslandGift() : 0;

    /// Energy for a good visit, or a building that can be finished with it.
    static bool IsWorthCall => Global.Player is { IsBuildingIsland: true } player && Global.Notes!.calledToIslandDay != Calendar.Today
        && (Refillable.Energy.IsFull(player.Record) || IslandProgress.IsNearlyBuilt(player));

    /// Who has been there needs no call that day.
    public static void NoteCall() => Global.ChangeNotes(static notes => notes.calledToIslandDay = Calendar.Today);

    void Tell(int energy)
    {
        var (gift, player) = (WaitingGift, Global.Player!);
        // Who has been to the island meanwhile has seen it, and who was held up by something else goes on.
        if (energy == 0 && gift == 0 && (!IsWorthCall || Visit.Opened == Opened.Window)) return;
        NoteCall();
        if (gift != 0) Global.ChangeNotes(notes => notes.toldIslandGiftDay = player.IslandGiftDay);
        var named = World.Current.Root.Find<UIDailyGreeting>()?.Named?.Progress;
        if (gift == 0 && named is EnergyProgress) return;
        var namesBuilding = named is not IslandProgress;
        Way.Tell(gift, energy, namesBuilding ? DailyGreeting.TakeBuilding() : null);
    }
}

public sealed partial class PlayerNotes
{
    // Days of the player's calendar: when energy was last seen to come back, and of which day the present was told.
    public int energyBackDay, toldIslandGiftDay;
}

public sealed partial class TemporaryInfoManager
{
    /// Energy that time has brought since the player was last here, until it is shown.
    public int energyBack;
}
