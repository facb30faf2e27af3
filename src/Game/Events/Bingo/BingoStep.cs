namespace Fernwick;

/// <summary>Shows the bingo board when it is new, and when a cell or a line is done. For players who go on to the next level, hands over the rewards
/// and chooses the next cell without the board.</summary>
public sealed class BingoStep : ALobbyStep
{
    public override IEnumerator<Wait> Prepare()
    {
        if (Bingo?.FindDoneCells().Count == 0) yield return Wait.For(ChooseCell());
    }

    protected override IEnumerable<Announcement> Announce(PlayerView player)
    {
        if (Bingo is not { } bingo) yield break;
        var (done, hasLine) = (bingo.FindDoneCells(), bingo.HasBingoMissionLineReward());
        if (!IsOpening(Opens) && (done.Count > 0 || hasLine)) yield return new(AnnouncementKind.Prize, ShowBoard);
        else if (Global.Notes!.ShowRefreshBingoMission(bingo.UID) && !player.IsOverAllLevel())
            yield return Introduce(Opens, ShowBoard);
        // The window of a full line also pays the cells. Players who go on to the next level don't see that window, and get the rewards of the cells
        // first.
        if (!hasLine || Visit.Coming == Coming.Next)
            foreach (var cell in done) yield return HandOver(() => Wait.For(Take(UIBingoMission.Take(cell))));
        if (hasLine) yield return HandOver(() => Wait.For(Take(UIBingoMission.TakeLines()))) with { Patience = ArrivalRules.LongWait };
    }

    IEnumerator<Wait> ShowBoard()
    {
        yield return Wait.For(Show(PopupID.BingoMission));
        yield return Wait.For(ChooseCell());
    }

    IEnumerator<Wait> Take(Wait taken)
    {
        yield return taken;
        yield return Wait.For(ChooseCell());
    }

    /// <summary>Chooses the recommended cell if the player plays for none. A player's first board is shown before that.</summary>
    IEnumerator<Wait> ChooseCell()
    {
        if (Bingo is { } bingo && bingo.LacksPlayingMission() && (IsMet || bingo.HasBegun())
            && BingoCells.FindRecommendedCell(bingo, World.Random) is { } cell) yield return BingoCells.Choose(cell.coord);
    }

    static BingoMissionData? Bingo =>
        Global.Player is { } player && player.IsOpenContents(ContentsOpenType.Bingo) && !player.IsAbusingState() ? player.BingoMissionData : null;
}
