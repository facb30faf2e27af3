namespace Fernwick;

/// Something that goes on at the fair, and says itself what a moment means for it. Its class is all that FairEvents needs to find it. It holds
/// no state: that lies in the player's record.
public abstract class AFairEvent
{
    /// What takes something from the others is told first: a level that is given to one course is not free for the next.
    public virtual bool ComesFirst => false;

    /// Somebody plays for the first time.
    public virtual void OnNewPlayer(PlayerRecord record, DateTime now) { }

    /// A level has ended. Only the record changes at once: who is about to lose is shown what a win would have counted.
    public virtual void OnLevelEnd(PlayerRecord record, EndedLevel level) { }

    /// What it has changed is kept, and screens know it.
    public virtual void OnLevelSettled(PlayerView before, PlayerView after) { }

    /// Time has passed, or the player has come further: when the game begins, and after each level.
    public virtual void OnTimePassed(PlayerRecord record, FairMoment moment) { }

    /// Something was bought at the store, and is handed over already.
    public virtual void OnPurchase(PlayerRecord record, ShopItemData item, FairMoment moment) { }

    /// The game goes on with a record from another computer. The one until now may have heard more of others.
    public virtual void OnOtherComputer(PlayerRecord record, PlayerRecord before) { }

    /// Whether it is what opens so, and has a break now: whoever gets there would find nothing.
    public virtual bool IsResting(PlayerRecord record, ContentsOpenType type) => false;

    // ---- a clock that leaps

    /// It was set back, be it for a moment.
    public virtual void OnClockSetBack(PlayerRecord record, long now) { }

    /// It was ahead, and is believed again.
    public virtual void OnClockPutRight(PlayerRecord record, ClockPutRight clock) { }

    /// Before the rules ask whether something new is due. Only a record that has kept other runs asks for them. Whether another one goes on now.
    internal virtual bool TakeRunOf(PlayerRecord record, long now) => false;

    /// What took the place of another run keeps that one.
    internal virtual void KeepOtherRun(PlayerRecord before, PlayerRecord record) { }
}
