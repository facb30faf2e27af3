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
        if (Global.Player is not { BingoMissionData: { } bingo } player || !player.IsOpenContents(ContentsOpenType.Bingo)
            || player.IsAbusingState()) return false;
        // A prize comes up until it is taken: levels that are won before that would count for nothing.
        return Global.Notes!.ShowRefreshBingoMission(bingo.UID) && !player.IsOverAllLevel()
            || bingo.HasBingoMissionLineReward() || bingo.GetPlayingMissionData() is { isRewarded: false } cell && cell.IsAchieved();
    }
}
