namespace Fernwick;

/// State of the lobby, and ways on from it, for code that can't use the lobby's own classes.
public sealed class LobbyState : Singleton<LobbyState>
{
    /// Modes of the lobby, by the names that lessons use.
    public const string Main = "LobbyMode.Main", Merge = "LobbyMode.Merge", AllStarArena = "LobbyMode.AllStarArena";

    /// One of the modes above, or the name of a panel beside the fair, such as PanelID.LobbyMap; empty without a lobby.
    public string Mode { get; set; } = "";

    /// True if the host has greeted or a popup has opened at this arrival: no lesson begins then.
    public bool HasSaidEnough { get; set; }

    /// True if nothing covers the fair: no popup, no dimmer and no curtain.
    public static bool IsClear => !UIManager.IsDimmerEnabled() && PopupManager.I.GetStackCount() == 0 && !PageManager.I.IsCurtainDrawn;

    /// Continues the interrupted level of this category. Returns false if there is none.
    public Func<int, bool>? GoOnInLevel { get; set; }

    /// Leads to the next level, as the large button of the fair does. On a new day, the daily bonus comes first.
    public Action? GoToLevel { get; set; }

    /// Begins the next level if the popup on top has opened by itself before that level. Returns false if the level's card comes first.
    public Func<bool>? GoOnFromWindow { get; set; }

    /// Begins the next level of the carnival. Returns false if there is none, or if the last win still waits for its coins.
    public Func<bool>? BeginWagonLevel { get; set; }

    /// Begins the next round of the arena. Returns false if there is none.
    public Func<bool>? BeginRound { get; set; }
}
