namespace Fernwick;

/// <summary>The icon of a content at the fair: whether it is there, what it says, and what a tap opens. It lies on a `UI/Common/LobbySign`.</summary>
public abstract class AUILobbyIcon : Component
{
    public UILobbySign Sign => field ??= Node.Require<UILobbySign>();

    protected abstract bool IsOpen(PlayerView player);

    /// <summary>Returns when the content ends, or when the next one begins; 0 for neither.</summary>
    protected virtual long GetEndTicks(PlayerView player) => 0;

    /// <summary>Returns the progress along the rim, from 0 to 1; below 0 for none.</summary>
    protected virtual float GetProgress(PlayerView player) => -1;

    /// <summary>Returns the number of things that the player can take there. Only this number is red.</summary>
    protected virtual int GetAlertCount(PlayerView player) => 0;

    /// <summary>Returns whether there is something to join, to begin or to look at.</summary>
    protected virtual bool Invites(PlayerView player) => false;

    /// <summary>Returns the player's place in a contest; 0 for none.</summary>
    protected virtual int GetRank(PlayerView player) => 0;

    /// <summary>Returns a text that is shown in place of the time.</summary>
    protected virtual string GetCaption(PlayerView player) => "";

    /// <summary>Returns whether rewards of this type belong to the content. They then fly to its icon.</summary>
    public virtual bool Keeps(RewardIconType type) => false;

    /// <summary>Returns whether the content is new to the player. The icon then stays hidden until the content is announced at an arrival, and after
    /// that invites the player to open it.</summary>
    protected internal virtual bool IsNew(PlayerView player) => false;

    /// <summary>Returns whether the content leads to levels, also for players who have won all main levels.</summary>
    public virtual bool HasLevels(PlayerView player) => false;

    /// <summary>Returns whether the player has looked at the content's levels and turned back: other contents then come first.</summary>
    protected virtual bool IsPutOff(PlayerView player) => false;

    /// <summary>Price of the content's levels.</summary>
    public virtual LevelFare LevelPrice => LevelFare.Life;

    /// <summary>Returns the first icon that leads to levels, if possible one whose price the player can pay; null if there is none.</summary>
    public static AUILobbyIcon? FindWithLevels(PlayerView player) =>
        World.Current.Root.FindAll<AUILobbyIcon>(false).Where(icon => icon.HasLevels(player))
            .MinBy(icon => (icon.IsPutOff(player), icon.LevelPrice.NotEnoughNow(player, GameTimeManager.UtcNow.Ticks)));

    /// <summary>For automatic players: returns whether the content has something for them to do.</summary>
    public virtual bool HasMoreToPlay(PlayerView player, AUIComponent.AutoPlayData autoPlayData) => false;

    /// <summary>Popup that a tap opens, if it is always the same.</summary>
    protected internal virtual PopupID Opens => PopupID.None;

    public virtual void OnBtn() => PopupManager.I.Push(Opens);

    /// <summary>Called when the player wants to play a level. Opens the card of the content's next level,
    /// unless there is something to see first.</summary>
    protected virtual void OnWayToLevel() => OnBtn();

    /// <summary>Waits for everything that opens by itself, and then leads to the next level.</summary>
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
