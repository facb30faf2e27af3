namespace Fernwick;

/// In a level that would fill a line of the board if it were won now: that line, with the square that it lacks.
public sealed class UIBingoCall : Component
{
    Text _words = null!;

    /// In each, the stamp or what is still open.
    readonly List<Image> _squares = [];

    /// Around the open one.
    Node _last = null!;

    public void Show(BingoMissionData bingo)
    {
        var playing = bingo.GetPlayingMissionData()!;
        foreach (var (square, cell) in _squares.Zip(BingoCells.FindBestLine(bingo, playing)))
        {
            square.Picture = cell == playing ? DataManager.I.GetMissionData(cell.ID)!.GetIcon() : UIBingoMissionBoardCell.StampOf(bingo, cell.coord);
            if (cell == playing) _last.WorldPosition = square.Node.WorldPosition;
        }
        Node.Active = true;
        World.Sounds.Play("sfx_bingo_line_check");
        StartRoutine(ProcessLeave());
    }

    IEnumerator<Wait> ProcessLeave()
    {
        yield return Wait.Seconds(Reading.SecondsFor(_words.Value));
        Node.Active = false;
    }
}
