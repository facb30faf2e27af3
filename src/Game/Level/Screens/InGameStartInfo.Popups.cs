namespace Fernwick;

public sealed partial class InGameStartInfo
{
    /// The arena has screens of its own around its levels.
    public PopupID PopupOf(PopupID usual) => (levelCategoryID, usual) switch
    {
        (LevelCategory.ALLSTARARENA, PopupID.Continue) => PopupID.AllStarArenaContinue,
        (LevelCategory.ALLSTARARENA, PopupID.ContinueAd) => PopupID.AllStarArenaContinueAd,
        (LevelCategory.ALLSTARARENA, PopupID.LevelFail) => PopupID.AllStarArenaLevelFail,
        (LevelCategory.ALLSTARARENA, PopupID.InGameQuitConfirm) => PopupID.AllStarArenaInGameQuitConfirm,
        _ => usual,
    };
}
