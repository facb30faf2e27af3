namespace Fernwick;

public sealed partial class InGameStartInfo
{
    /// Returns the popup for the category of the level: the carnival and the arena have some of their own.
    public PopupID PopupOf(PopupID usual) => (levelCategoryID, usual) switch
    {
        (LevelCategory.GRANDCARNIVAL, PopupID.Continue) => PopupID.GrandCarnivalContinue,
        (LevelCategory.GRANDCARNIVAL, PopupID.ContinueAd) => PopupID.GrandCarnivalContinueAd,
        (LevelCategory.GRANDCARNIVAL, PopupID.LevelFail) => PopupID.GrandCarnivalLevelFail,
        (LevelCategory.GRANDCARNIVAL, PopupID.InGameQuitConfirm) => PopupID.GrandCarnivalInGameQuitConfirm,
        (LevelCategory.ALLSTARARENA, PopupID.Continue) => PopupID.AllStarArenaContinue,
        (LevelCategory.ALLSTARARENA, PopupID.ContinueAd) => PopupID.AllStarArenaContinueAd,
        (LevelCategory.ALLSTARARENA, PopupID.LevelFail) => PopupID.AllStarArenaLevelFail,
        (LevelCategory.ALLSTARARENA, PopupID.InGameQuitConfirm) => PopupID.AllStarArenaInGameQuitConfirm,
        _ => usual,
    };
}
