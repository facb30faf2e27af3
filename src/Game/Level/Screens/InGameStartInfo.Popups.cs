namespace Fernwick;

public sealed partial class InGameStartInfo
{
    /// <summary>Returns the popup for the category of the level: the carnival and the arena have some of their own.</summary>
    public PopupID PopupOf(PopupID usual) => (levelCategoryID, usual) switch
    {
        (LevelCategory.GrandCarnival, PopupID.Continue) => PopupID.GrandCarnivalContinue,
        (LevelCategory.GrandCarnival, PopupID.ContinueAd) => PopupID.GrandCarnivalContinueAd,
        (LevelCategory.GrandCarnival, PopupID.LevelFail) => PopupID.GrandCarnivalLevelFail,
        (LevelCategory.GrandCarnival, PopupID.InGameQuitConfirm) => PopupID.GrandCarnivalInGameQuitConfirm,
        (LevelCategory.AllStarArena, PopupID.Continue) => PopupID.AllStarArenaContinue,
        (LevelCategory.AllStarArena, PopupID.ContinueAd) => PopupID.AllStarArenaContinueAd,
        (LevelCategory.AllStarArena, PopupID.LevelFail) => PopupID.AllStarArenaLevelFail,
        (LevelCategory.AllStarArena, PopupID.InGameQuitConfirm) => PopupID.AllStarArenaInGameQuitConfirm,
        _ => usual,
    };
}
