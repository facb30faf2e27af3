namespace Fernwick;

/// <summary>An event at the fair, which reacts to what the player does. `FairEvents` finds each subclass by itself.
/// Events hold no state: that is in the player's record.</summary>
public abstract class AFairEvent
{
    /// <summary>True for events that use something up, such as a level that other events then can't use. They are called first.</summary>
    public virtual bool ComesFirst => false;

    /// <summary>Called when somebody plays for the first time.</summary>
    public virtual void OnNewPlayer(PlayerRecord record, DateTime now) { }

    /// <summary>Called when a level has ended. Must change nothing but the record:
    /// this is also called with a copy of the record, to show what a win would bring.</summary>
    public virtual void OnLevelEnd(PlayerRecord record, EndedLevel level) { }

    /// <summary>Called when the changes of `OnLevelEnd` are saved and screens know them.</summary>
    public virtual void OnLevelSettled(PlayerView before, PlayerView after) { }

    /// <summary>Called when the game begins and after each level.</summary>
    public virtual void OnTimePassed(PlayerRecord record, FairMoment moment) { }

    /// <summary>Called after a purchase in the store, when the player has got the goods.</summary>
    public virtual void OnPurchase(PlayerRecord record, ShopItemData item, FairMoment moment) { }

    /// <summary>Called when the game goes on with a record from another computer.
    /// `before`: the record until now, which may have newer results of other players.</summary>
    public virtual void OnOtherComputer(PlayerRecord record, PlayerRecord before) { }

    /// <summary>True if this `type` of content is the event's own, and the event has a break now.
    /// The game then doesn't lead the player there.</summary>
    public virtual bool IsResting(PlayerRecord record, ContentsOpenType type) => false;

    // ---- a clock that leaps

    /// <summary>Called when the clock was set back, even for a moment.</summary>
    public virtual void OnClockSetBack(PlayerRecord record, long now) { }

    /// <summary>Called when a clock that was ahead is right again, and was accepted.</summary>
    public virtual void OnClockPutRight(PlayerRecord record, ClockPutRight clock) { }

    /// <summary>Called before each protocol if the record has `otherRuns`: a second run of each event, kept in case the clock is wrong. If the
    /// event's second run belongs to the time `now`, makes it the present run and returns true.</summary>
    internal virtual bool TakeRunOf(PlayerRecord record, long now) => false;

    /// <summary>Called before a record is saved. If the event has another run than `before`, keeps the earlier one in `otherRuns`.</summary>
    internal virtual void KeepOtherRun(PlayerRecord before, PlayerRecord record) { }
}
