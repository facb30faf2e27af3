namespace Fernwick;

/// A command of the cheat console. If the row names pages or popups, the command is offered only there.
public sealed class CheatData : ASingleIDData_String
{
    public string category = "";
    public PageID[] availablePageCategory = [];
    public PopupID[] availablePopupCategory = [];
    [ArrayGroup(1)] public string[] paramNames = [];
    [ArrayGroup(1)] public string[] paramDescriptions = [];
    [ArrayGroup(1)] public string[] paramExamples = [];
    public string description = "";

    /// Level of the command. Commands below `UICheatList.GetCheatLevel` are not offered.
    public int level = UICheatList.GetCheatLevel();

    public override string ToString() => string.Join(' ', [ID, .. paramNames]);
}

/// A preset by which the game plays itself.
public sealed class AutoUIData : ASingleIDData_String
{
    public string user = "";
    public bool purchase;
    public int continueCount;
    public int setGold;
    public int addMoveCount;
    public bool playGrandCarnival;
    public bool resetGrandCarnival;
    public bool playAllStarArena;
    public int setPowerUpTerm;
    public string description = "";

    /// True to speed up only the arrival at the fair. Set by code, never by a row.
    public bool FastLobbyProcess { get; set; }
}
