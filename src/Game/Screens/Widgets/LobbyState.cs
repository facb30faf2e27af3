namespace Fernwick;

/// <summary>State of the lobby, and ways on from it, for code that can't use the lobby's own classes.</summary>
public sealed class LobbyState : Singleton<LobbyState>
{
    /// <summary>Modes of the lobby, by the names that lessons use.</summary>
    public const string Main = "LobbyMode.Main", Merge = "LobbyMode.Merge", AllStarArena = "LobbyMode.AllStarArena";

    /// <summary>One of the modes above, or the name of a panel beside the fair, such as PanelID.LobbyMap; empty without a lobby.</summary>
    public string Mode { get; set; } = "";

    /// <summary>True if the host has greeted or a popup has opened at this arrival: no lesson begins then.</summary>
    public bool HasSaidEnough { get; set; }

    /// <summary>True if nothing covers the fair: no popup, no dimmer and no curtain.</summary>
    public static bool IsClear => !UIManager.IsDimmerEnabled() && PopupManager.I.GetStackCount() == 0 && !PageManager.I.IsCurtainDrawn;

    /// <summary>Continues the interrupted level of this category. Returns false if there is none.</summary>
    public Func<int, bool>? GoOnInLevel { get; set; }

    /// <summary>Leads to the next level, as the large button of the fair does. On a new day, the daily bonus comes first.</summary>
    public Action? GoToLevel { get; set; }

    /// <summary>Begins the next level if the popup on top has opened by itself before that level.
    /// Returns false if the level's card comes first.</summary>
    public Func<bool>? GoOnFromWindow { get; set; }

    /// <summary>Begins the next level of the carnival. Returns false if there is none, or if the last win still waits for its coins.</summary>
    public Func<bool>? BeginWagonLevel { get; set; }

    /// <summary>Begins the next round of the arena. Returns false if there is none.</summary>
    public Func<bool>? BeginRound { get; set; }
}
