namespace Fernwick;

/// <summary>A command of the cheat console. If the row names pages or popups, the command is offered only there.</summary>
public sealed class CheatData : ASingleIDData_String
{
    public string category = "";
    public PageID[] availablePageCategory = [];
    public PopupID[] availablePopupCategory = [];
    [ArrayGroup(1)] public string[] paramNames = [];
    [ArrayGroup(1)] public string[] paramDescriptions = [];
    [ArrayGroup(1)] public string[] paramExamples = [];
    public string description = "";

    /// <summary>Level of the command. Commands below `UICheatList.GetCheatLevel` are not offered.</summary>
    public int level = UICheatList.GetCheatLevel();

    public override string ToString() => string.Join(' ', [ID, .. paramNames]);
}

/// <summary>A preset by which the game plays itself.</summary>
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

    /// <summary>True to speed up only the arrival at the fair. Set by code, never by a row.</summary>
    public bool FastLobbyProcess { get; set; }
}
