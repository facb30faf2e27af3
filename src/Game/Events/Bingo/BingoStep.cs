namespace Fernwick;

/// Shows the bingo board when a square or a line is done, or there is a new board. Players who go on get what a square brings, and play for the one
/// that the board would propose.
public sealed class BingoStep : ALobbyStep
{
    public override IEnumerator<Wait> Prepare()
    {
        if (Bingo?.FindDoneCells().Count == 0) yield return Wait.For(ChooseCell());
    }

    protected override IEnumerable<Announcement> Announce(PlayerView player)
    {
        if (Bingo is not { } bingo) yield break;
        var done = bingo.FindDoneCells();
        if (!IsOpening(Opens) && (done.Count > 0 || bingo.HasBingoMissionLineReward())) yield return new(AnnouncementKind.Prize, ShowBoard);
        else if (Global.Notes!.ShowRefreshBingoMission(bingo.UID) && !player.IsOverAllLevel())
            yield return Introduce(Opens, ShowBoard);
        // A full line has its window, and the squares are taken there.
        if (bingo.HasBingoMissionLineReward() && Visit.Coming != Coming.Next) yield break;
        foreach (var cell in done) yield return HandOver(() => Wait.For(Take(cell)));
    }

    IEnumerator<Wait> ShowBoard()
    {
        yield return Wait.For(Show(PopupID.BingoMission));
        yield return Wait.For(ChooseCell());
    }

    IEnumerator<Wait> Take(BingoMissionData.MissionData cell)
    {
        yield return UIBingoMission.Take(cell);
        yield return Wait.For(ChooseCell());
    }

    /// The first board introduces itself before anybody plays for it.
    IEnumerator<Wait> ChooseCell()
    {
        if (Bingo is { } bingo && bingo.LacksPlayingMission() && (IsMet || bingo.HasBegun())
            && BingoCells.FindRecommendedCell(bingo, World.Random) is { } cell) yield return BingoCells.Choose(cell.coord);
    }

    static BingoMissionData? Bingo =>
        Global.Player is { } player && player.IsOpenContents(ContentsOpenType.Bingo) && !player.IsAbusingState() ? player.BingoMissionData : null;
}
