namespace Fernwick;

/// The arena in the fair: it is offered, goes on from round to round, and ends with its result.
public sealed class UINewLobbyAllStarArena : AContestStep
{
    static AllStarArenaStage Stage => MainAssetCommon.GetAllStarArenaStage(Player);
    static AllStarArenaMatching Matching => Global.MultiPlayManager.AllStarArena;

    public override IEnumerator<Wait> Process()
    {
        if (Player.AllStarArenaPlayInfo is { remainObtainedStar: > 0 })
            yield return ProtocolManager.I.Ask<AResponseParam>(ProtocolID.GetAllStarArenaLevelReward, new Protocol_GetAllStarArenaLevelReward.RequestParam());
        if (Stage == AllStarArenaStage.Lapsed) yield return Reset();
        switch (Stage)
        {
            case AllStarArenaStage.Open when IsNews():
                yield return Wait.For(ProcessStart());
                break;
            case AllStarArenaStage.Running:
                Refresh(Matching);
                if (IsReturn && Global.UserInfo!.lastPlayedLevelCategoryID == Common.LEVELCATEGORYID_ALLSTARARENA) yield return Wait.For(Show(PopupID.AllStarArenaLeaderBoard));
                break;
            case AllStarArenaStage.Over:
                yield return Wait.For(ProcessShowStandings(Matching, PopupID.AllStarArenaLeaderBoard, isAsked: false));
                break;
        }
    }

    protected override IEnumerator<Wait> ProcessOpen()
    {
        if (Stage is AllStarArenaStage.Running or AllStarArenaStage.Over) yield return Wait.For(ProcessShowStandings(Matching, PopupID.AllStarArenaLeaderBoard));
        else if (Stage is AllStarArenaStage.Open or AllStarArenaStage.Locked) yield return Wait.For(ProcessStart());
    }

    static IEnumerator<Wait> ProcessStart()
    {
        yield return Wait.For(Show(PopupID.AllStarArenaStart));
        if (Stage == AllStarArenaStage.Running) yield return Wait.For(Show(PopupID.AllStarArenaLeaderBoard));
    }

    /// Makes room for the next arena.
    public static Wait Reset() =>
        ProtocolManager.I.Ask<AResponseParam>(ProtocolID.AllStarArenaProgressSequence, new Protocol_AllStarArenaProgressSequence.RequestParam { nextSeq = AllStarArenaSequence.None });

    /// Each arena is offered once by itself.
    static bool IsNews()
    {
        var uid = Player.AllStarArenaPlayInfo!.UID;
        if (Global.UserInfo!.lastShowAllStarArenaStartPopupUID == uid) return false;
        Global.ChangeUserInfo(user => user.lastShowAllStarArenaStartPopupUID = uid);
        return true;
    }
}
