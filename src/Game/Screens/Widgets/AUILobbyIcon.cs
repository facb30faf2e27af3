namespace Fernwick;

/// What a content hangs out in the fair: whether it is there, what it tells, and what a tap opens. It lies on a UI/Common/LobbySign.
public abstract class AUILobbyIcon : Component
{
    public UILobbySign Sign => field ??= Node.Require<UILobbySign>();

    protected abstract bool IsOpen(PlayerView player);

    /// When it ends, or the next one begins. 0 for none.
    protected virtual long GetEndTicks(PlayerView player) => 0;

    /// From 0 to 1 along the rim; less than 0 for none.
    protected virtual float GetProgress(PlayerView player) => -1;

    /// How many things can be taken there. Only they have a red number.
    protected virtual int GetAlertCount(PlayerView player) => 0;

    /// Whether there is something to join, to begin or to look at.
    protected virtual bool Invites(PlayerView player) => false;

    /// The player's place among others; 0 for none.
    protected virtual int GetRank(PlayerView player) => 0;

    /// Stands on the sign in place of the time.
    protected virtual string GetCaption(PlayerView player) => "";

    /// Whether such a reward is kept there: then it flies to the sign.
    public virtual bool Keeps(RewardIconType type) => false;

    /// Whether the player has yet to be told of it: then its sign arrives only with the step that tells, and calls until they have looked.
    protected internal virtual bool IsNew(PlayerView player) => false;

    /// Whether it leads to levels, also for those who have won all of the road.
    public virtual bool HasLevels(PlayerView player) => false;

    /// The player has looked at its levels and turned back: others go first then.
    protected virtual bool IsPutOff(PlayerView player) => false;

    /// What these levels cost.
    public virtual LevelFare LevelPrice => LevelFare.Life;

    /// The first of those that do, or rather the first whose price the player has.
    public static AUILobbyIcon? FindWithLevels(PlayerView player) =>
        World.Current.Root.FindAll<AUILobbyIcon>(false).Where(sign => sign.HasLevels(player))
            .MinBy(sign => (sign.IsPutOff(player), sign.LevelPrice.NotEnoughNow(player, GameTimeManager.UtcNow.Ticks)));

    /// For automatic players: whether it has something for them to do.
    public virtual bool HasMoreToPlay(PlayerView player, AUIComponent.AutoPlayData autoPlayData) => false;

    /// What a tap opens, where that is always the same.
    protected internal virtual PopupID Opens => PopupID.None;

    public virtual void OnBtn() => PopupManager.I.Push(Opens);

    /// For those who want to play: the card of the next level, unless there is something to see first.
    protected virtual void OnWayToLevel() => OnBtn();

    /// What still comes into the fair by itself goes first, and would keep the player's hands off what opens.
    public void LeadToLevel() => StartRoutine(ProcessLeadToLevel());

    IEnumerator<Wait> ProcessLeadToLevel()
    {
        while (UIManager.IsDimmerEnabled() || PopupManager.I.GetStackCount() > 0) yield return Wait.NextFrame;
        OnWayToLevel();
    }

    public virtual void SetInfo(PlayerView player)
    {
        Node.Active = IsOpen(player);
        if (!Node.Active) return;
        Sign.SetInfo(GetEndTicks(player), GetProgress(player), GetAlertCount(player), Invites(player) || IsNew(player), GetRank(player),
            GetCaption(player));
    }
}
