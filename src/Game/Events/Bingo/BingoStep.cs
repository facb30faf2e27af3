namespace Fernwick;

/// Shows the bingo board when a cell or a line is done, or there is a new board.
public sealed class BingoStep : ALobbyStep
{
    public override IEnumerator<Wait> Process()
    {
        if (!IsCrowded && HasNews()) yield return Wait.For(Show(PopupID.BingoMission));
    }

    bool HasNews()
    {
        if (Global.ServerUserInfo is not { BingoMissionInfo: { } bingo } player || !player.IsOpenContents(ContentsOpenType.Bingo)
            || player.IsAbusingState()) return false;
        var user = Global.UserInfo!;
        return user.ShowRefreshBingoMission(bingo.UID) && !player.IsOverAllLevel()
            || bingo.HasBingoMissionLineReward(NetworkLogic.GetBingoMissionProgressInfo(bingo))
            || bingo.GetPlayingMissionData() is { isRewarded: false } cell && cell.IsAchieved()
            && (user.showProgressBingoMissionCellUID != cell.UID || user.showProgressBingoMissionCellProgress < cell.progress);
    }
}
