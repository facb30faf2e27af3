namespace Fernwick;

/// Shows the bingo board when a cell or a line is done, or there is a new board.
public sealed class BingoStep : ALobbyStep
{
    /// A prize comes up until it is taken: levels that are won before that would count for nothing.
    public override bool HasPrize => Bingo is { } bingo
        && (bingo.HasBingoMissionLineReward() || bingo.GetPlayingMissionData() is { isRewarded: false } cell && cell.IsAchieved());

    public override IEnumerator<Wait> Process()
    {
        if (HasPrize ? !IsCrowded : MayInvite && HasNewBoard) yield return Wait.For(Show(PopupID.BingoMission));
    }

    static bool HasNewBoard => Bingo is { } bingo && Global.Notes!.ShowRefreshBingoMission(bingo.UID) && !Global.Player!.IsOverAllLevel();

    static BingoMissionData? Bingo =>
        Global.Player is { } player && player.IsOpenContents(ContentsOpenType.Bingo) && !player.IsAbusingState() ? player.BingoMissionData : null;
}
