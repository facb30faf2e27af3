namespace Fernwick;

/// New wagons are shown once. Whoever comes from one of their levels comes back to them.
public sealed class GrandCarnivalStep : ALobbyStep
{
    public override IEnumerator<Wait> Process()
    {
        if (Global.ServerUserInfo is not { } player || !NetworkLogic.IsGrandCarnivalPlaying(player)) yield break;
        if (NetworkLogic.IsGrandCarnivalOver(player.GrandCarnivalPlayInfo!))
            yield return ProtocolManager.I.Ask<AResponseParam>(ProtocolID.RefreshGrandCarnival, new Protocol_RefreshGrandCarnival.RequestParam());
        var (run, user) = (Global.ServerUserInfo!.GrandCarnivalPlayInfo!, Global.UserInfo!);
        if (run.remainObtainedStar > 0 || !IsCrowded && user.ShowRefreshGrandCarnival(run.UID) || IsReturn
            && user.lastPlayedLevelCategoryID == Common.LEVELCATEGORYID_GRANDCARNIVAL)
            yield return Wait.For(Show(PopupID.GrandCarnival));
    }
}
