namespace Fernwick;

public static partial class MainAssetCommon
{
    /// Offers the player's current level.
    public static void ShowPrePlay(bool replacePopup = false)
    {
        if (Global.ServerUserInfo is not { } player) return;
        var param = new UIPrePlay.Param
        {
            formalPlay = true, saveResult = true, releaseLevelGroupID = player.LevelGroupID, releaseLevel = player.Level,
            impatientInput = Global.UserInfo?.impatientInput ?? true,
        };
        if (replacePopup) PopupManager.I.Replace(PopupID.PrePlay, param);
        else PopupManager.I.Push(PopupID.PrePlay, param);
    }
}
