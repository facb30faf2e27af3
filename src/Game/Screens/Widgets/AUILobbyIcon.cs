namespace Fernwick;

/// The icon of a content at the fair: whether it is there, what it says, and what a tap opens. It lies on a `UI/Common/LobbySign`.
public abstract class AUILobbyIcon : Component
{
    public UILobbySign Sign => field ??= Node.Require<UILobbySign>();

    protected abstract bool IsOpen(PlayerView player);

    /// Returns when the content ends, or when the next one begins; 0 for neither.
    protected virtual long GetEndTicks(PlayerView player) => 0;

    /// Returns the progress along the rim, from 0 to 1; below 0 for none.
    protected virtual float GetProgress(PlayerView player) => -1;

    /// Returns the number of things that the player can take there. Only this number is red.
    protected virtual int GetAlertCount(PlayerView player) => 0;

    /// Returns whether there is something to join, to begin or to look at.
    protected virtual bool Invites(PlayerView player) => false;

    /// Returns the player's place in a contest; 0 for none.
    protected virtual int GetRank(PlayerView player) => 0;

    /// Returns a text that is shown in place of the time.
    protected virtual string GetCaption(PlayerView player) => "";

    /// Returns whether rewards of this type belong to the content. They then fly to its icon.
    public virtual bool Keeps(RewardIconType type) => false;

    /// Returns whether the content is new to the player. The icon then stays hidden until the content is announced at an arrival, and after that
    /// invites the player to open it.
    protected internal virtual bool IsNew(PlayerView player) => false;

    /// Returns whether the content leads to levels, also for players who have won all main levels.
    public virtual bool HasLevels(PlayerView player) => false;

    /// Returns whether the player has looked at the content's levels and turned back: other contents then come first.
    protected virtual bool IsPutOff(PlayerView player) => false;

    /// Price of the content's levels.
    public virtual LevelFare LevelPrice => LevelFare.Life;

    /// Returns the first icon that leads to levels, if possible one whose price the player can pay; null if there is none.
    public static AUILobbyIcon? FindWithLevels(PlayerView player) =>
        World.Current.Root.FindAll<AUILobbyIcon>(false).Where(icon => icon.HasLevels(player))
            .MinBy(icon => (icon.IsPutOff(player), icon.LevelPrice.NotEnoughNow(player, GameTimeManager.UtcNow.Ticks)));

    /// For automatic players: returns whether the content has something for them to do.
    public virtual bool HasMoreToPlay(PlayerView player, AUIComponent.AutoPlayData autoPlayData) => false;

    /// Popup that a tap opens, if it is always the same.
    protected internal virtual PopupID Opens => PopupID.None;

    public virtual void OnBtn() => PopupManager.I.Push(Opens);

    /// Called when the player wants to play a level. Opens the card of the content's next level, unless there is something to see first.
    protected virtual void OnWayToLevel() => OnBtn();

    /// Waits for everything that opens by itself, and then leads to the next level.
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
