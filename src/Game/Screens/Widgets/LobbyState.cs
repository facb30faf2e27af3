namespace Fernwick;

/// What the lobby shows at the moment, for those who don't know the lobby.
public sealed class LobbyState : Singleton<LobbyState>
{
    /// As lessons name them.
    public const string Main = "LobbyMode.Main", Merge = "LobbyMode.Merge", AllStarArena = "LobbyMode.AllStarArena";

    /// One of them, or a panel beside the fair, such as PanelID.LobbyMap; nothing while there is no lobby.
    public string Mode { get; set; } = "";

    /// The host greets, or enough has opened for once: a lesson would be one thing too many.
    public bool HasSaidEnough { get; set; }

    /// The fair is seen, and nothing lies over it.
    public static bool IsClear => !UIManager.IsDimmerEnabled() && PopupManager.I.GetStackCount() == 0 && !PageManager.I.IsCurtainDrawn;

    /// Leads back into the level of a kind that rests since the last visit. False if there is none.
    public Func<int, bool>? GoOnInLevel { get; set; }

    /// To the card of the next level, as the large button of the fair: on a new day, its present comes first.
    public Action? GoToLevel { get; set; }

    /// Begins the next level, for whoever was on the way there when the window on top came by itself. All others get its card.
    public Func<bool>? GoOnFromWindow { get; set; }

    /// The same for the next level of the carnival.
    public Func<bool>? BeginWagonLevel { get; set; }

    /// And for the next round of the arena.
    public Func<bool>? BeginRound { get; set; }
}
