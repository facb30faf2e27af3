namespace Fernwick;

/// The level from which something is open to the player.
public sealed class ContentsOpenData : ASingleIDData_Int
{
    public ContentsOpenType contentsOpenType;
    public int openLevel;

    /// How the fair announces it before. What has none is a surprise.
    [StringDataID] public string nameID = "";
    public string icon = "";

    /// One can go there: it is more than a tool.
    public bool isAttraction;
    [Dependency(DataManager.Key.TutorialData, NoneValue = 0)] public int tutorialID;
}
