namespace Fernwick;

/// The level from which something is open to the player.
public sealed class ContentsOpenData : ASingleIDData_Int
{
    public ContentsOpenType contentsOpenType;
    public int openLevel;

    /// Name and icon for the announcement at the fair. Contents without a name are not announced.
    [StringDataID] public string nameID = "";
    public string icon = "";

    /// True for a place that the player can visit, not for a tool such as a booster.
    public bool isAttraction;
    [Dependency(DataManager.Key.TutorialData, NoneValue = 0)] public int tutorialID;
}
