namespace Fernwick;

/// <summary>Tells in a bubble beside "Build" of the island's present of the day and of returned energy. Once a day, also calls players who have much
/// to do there. No bubble opens on the way to the next level, or before the lesson that leads to the island.</summary>
public sealed class IslandNewsStep : ALobbyStep
{
    /// <summary>Least amount of returned energy that the player is told of. A short break brings less.</summary>
    public const int LeastEnergy = 10;

    /// <summary>Returned energy that the player has not seen fly to its counter yet. The counter leaves it out until then.</summary>
    public static int WaitingEnergy => Global.TemporaryInfoManager.energyBack is >= LeastEnergy and var energy
        && Global.Notes!.energyBackDay != Calendar.Today && Global.Player is { IsBuildingIsland: true } ? energy : 0;

    public override IEnumerator<Wait> Prepare()
    {
        // Before the lesson that leads to the island, the counter shows returned energy at once.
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

    /// <summary>ID of the island's present of the day, until the player has been told; 0 for none.</summary>
    static int WaitingGift =>
        Global.Player is { } player && Global.Notes!.toldIslandGiftDay != player.IslandGiftDay ? player.GetWaitingIslandGift() : 0;

    /// <summary>True if the player was not called today, and has full energy or enough for the next building.</summary>
    static bool IsWorthCall => Global.Player is { IsBuildingIsland: true } player && Global.Notes!.calledToIslandDay != Calendar.Today
        && (Refillable.Energy.IsFull(player.Record) || IslandProgress.IsNearlyBuilt(player));

    /// <summary>Notes that the player was on the island today, or was called there.</summary>
    public static void NoteCall() => Global.ChangeNotes(static notes => notes.calledToIslandDay = Calendar.Today);

    void Tell(int energy)
    {
        var (gift, player) = (WaitingGift, Global.Player!);
        // The player may have been to the island meanwhile, and a call must not follow another popup.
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
    /// <summary>Days of the player's calendar. `energyBackDay`: when returned energy was last shown. `toldIslandGiftDay`: day of the last present on
    /// the island that the player was told of.</summary>
    public int energyBackDay, toldIslandGiftDay;
}

public sealed partial class TemporaryInfoManager
{
    /// <summary>Energy that has come back since the player was last here; 0 once it was shown.</summary>
    public int energyBack;
}
