namespace Fernwick;

public sealed partial class InGameStartInfo
{
    /// The arena has screens of its own around its levels.
    public PopupID PopupOf(PopupID usual) => (levelCategoryID, usual) switch
    {
        (Common.LEVELCATEGORYID_ALLSTARARENA, PopupID.Continue) => PopupID.AllStarArenaContinue,
        (Common.LEVELCATEGORYID_ALLSTARARENA, PopupID.ContinueAd) => PopupID.AllStarArenaContinueAd,
        (Common.LEVELCATEGORYID_ALLSTARARENA, PopupID.LevelFail) => PopupID.AllStarArenaLevelFail,
        (Common.LEVELCATEGORYID_ALLSTARARENA, PopupID.InGameQuitConfirm) => PopupID.AllStarArenaInGameQuitConfirm,
        _ => usual,
    };
}
