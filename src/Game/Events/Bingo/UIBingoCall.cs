namespace Fernwick;

/// <summary>Shown in a level that would complete a line of the bingo board: that line, with its last open cell.</summary>
public sealed class UIBingoCall : Component
{
    Text _words = null!;

    /// <summary>Cells of the line: each shows the stamp of a finished mission, or the mission that is still open.</summary>
    readonly List<Image> _squares = [];

    /// <summary>Frame around the open cell.</summary>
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
