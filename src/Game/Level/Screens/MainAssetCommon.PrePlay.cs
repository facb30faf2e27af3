namespace Fernwick;

public static partial class MainAssetCommon
{
    /// Offers the player's current level.
    public static void ShowPrePlay()
    {
        if (Global.ServerUserInfo is not { } player) return;
        PopupManager.I.Push(PopupID.PrePlay, new UIPrePlay.Param
        {
            formalPlay = true, saveResult = true, releaseLevelGroupID = player.LevelGroupID, releaseLevel = player.Level,
            impatientInput = Global.UserInfo?.impatientInput ?? true,
        });
    }
}
