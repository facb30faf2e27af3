namespace Fernwick;

/// Shows the bingo board when a cell or a line is done, or there is a new board. Whoever goes on without a look at it gets what a square
/// brings all the same, and plays for the one that the board would propose.
public sealed class BingoStep : ALobbyStep
{
    /// It comes up until it is taken.
    public override bool HasPrize => Bingo is { } bingo && (bingo.HasBingoMissionLineReward() || bingo.FindDoneCells().Count > 0);

    public override bool HasFeast => Bingo?.HasBingoMissionLineReward() is true;

    /// The first board introduces itself before anybody plays for it.
    public override bool GoesOnAnywhere => Bingo is { } bingo && bingo.LacksPlayingMission() && (!HasOpening || bingo.HasBegun());

    public override IEnumerator<Wait> Process()
    {
        if (HasPrize ? !IsCrowded : MayInvite && HasNewBoard) yield return Wait.For(Show(PopupID.BingoMission));
        else if (HasPrize && (!HasFeast || Arrival.GoesOn))
            foreach (var done in Bingo!.FindDoneCells()) HandOver(() => UIBingoMission.Take(done));
        if (GoesOnAnywhere && BingoCells.FindRecommendedCell(Bingo!, World.Random) is { } cell) yield return BingoCells.Choose(cell.coord);
    }

    static bool HasNewBoard => Bingo is { } bingo && Global.Notes!.ShowRefreshBingoMission(bingo.UID) && !Global.Player!.IsOverAllLevel();

    static BingoMissionData? Bingo =>
        Global.Player is { } player && player.IsOpenContents(ContentsOpenType.Bingo) && !player.IsAbusingState() ? player.BingoMissionData : null;
}
