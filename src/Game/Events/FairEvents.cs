namespace Fernwick;

/// Something that goes on at the fair, and says itself what a moment means for it. The list in Misc/FairEvents names all.
public abstract class AFairEvent
{
    /// A level has ended. Only the record changes at once: who is about to lose is shown what a win would have counted.
    public virtual void OnLevelEnd(PlayerRecord record, EndedLevel level) { }

    /// Time has passed, or the player has come further: when the game begins, and after each level.
    public virtual void OnTimePassed(PlayerRecord record, FairMoment moment) { }

    /// Something was bought at the store, and is handed over already.
    public virtual void OnPurchase(PlayerRecord record, ShopItemData item, FairMoment moment) { }
}

/// Tells all events of a moment, in the order of their list. A fault in one keeps nobody from the others.
public sealed class FairEvents
{
    public List<AFairEvent> events = [];

    public static void EndLevel(PlayerRecord record, EndedLevel level) => Tell(fairEvent => fairEvent.OnLevelEnd(record, level));
    public static void PassTime(PlayerRecord record, FairMoment moment) => Tell(fairEvent => fairEvent.OnTimePassed(record, moment));

    public static void Purchase(PlayerRecord record, ShopItemData item, FairMoment moment) =>
        Tell(fairEvent => fairEvent.OnPurchase(record, item, moment));

    static void Tell(Action<AFairEvent> tell)
    {
        foreach (var fairEvent in Asset.Get<FairEvents>("Misc/FairEvents").events)
        {
            try
            {
                tell(fairEvent);
            }
            catch (Exception e)
            {
                Log.Error("Protocol", $"{fairEvent.GetType().Name} failed.", e);
                MainThreadHelper.I?.ThrowDelayedException_General($"{fairEvent.GetType().Name}\n{e.Message}");
            }
        }
    }
}
