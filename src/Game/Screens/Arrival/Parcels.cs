namespace Fernwick;

/// <summary>Hands over all prizes that leave the player no choice: in one box, or in one line that flies to the counters.</summary>
public static class Parcels
{
    /// <summary>Called at the fair, and at the wagons of the carnival, where a player may stay for many levels.</summary>
    public static IEnumerator<Wait> HandOver(Visit visit)
    {
        // An arrival may hold the dimmer already. A popup interrupts only one hold: with a second one, the player couldn't close the popup.
        using var dimmer = TopDimmer.I.Contains(ALobbyStep.DimmerID) ? null : TopDimmer.I.Hold(ALobbyStep.DimmerID);
        using var box = new SharedBox { IsOnTheWay = visit.Coming == Coming.Next };
        // Hand over one parcel after the other, because the contents of a prize depend on what the player has by then.
        foreach (var step in World.Current.Root.FindAll<ALobbyStep>(false))
            foreach (var parcel in step.Ask())
            {
                if (parcel.Kind != AnnouncementKind.Parcel || !ArrivalRules.IsWelcome(parcel, visit)) continue;
                box.Giver = parcel.Giver;
                yield return step.StartRoutine(parcel.Show());
            }
        yield return box.Show();
    }
}
