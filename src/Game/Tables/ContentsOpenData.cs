namespace Fernwick;

/// <summary>The level from which something is open to the player.</summary>
public sealed class ContentsOpenData : ASingleIDData_Int
{
    public ContentsOpenType contentsOpenType;
    public int openLevel;

    /// <summary>Name and icon for the announcement at the fair. Contents without a name are not announced.</summary>
    [StringDataID] public string nameID = "";
    public string icon = "";

    /// <summary>True for a place that the player can visit, not for a tool such as a booster.</summary>
    public bool isAttraction;
    [Dependency(DataManager.Key.TutorialData, NoneValue = 0)] public int tutorialID;
}
