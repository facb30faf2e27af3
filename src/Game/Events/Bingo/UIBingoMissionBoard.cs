namespace Fernwick;

/// <summary>The cells of a bingo board. The first row is the lowest.</summary>
public sealed class UIBingoMissionBoard : Component
{
    float _cellSize = 193, _delayBetweenDiagonals = 0.08f, _delayBetweenLineCells = 0.1f, _delayBetweenPartyCells = 0.2f;

    Template _cell = null!;

    /// <summary>The ball that draws the next cell.</summary>
    Node _ball = null!;
    int _hops = 9;
    float _firstHop = 0.09f, _lastHop = 0.32f;

    /// <summary>Fireworks over a cell with a special reward.</summary>
    Node _feast = null!;

    UIBingoMissionProgressInfo _lines = null!;

    readonly List<UIBingoMissionBoardCell> _cellList = [];
    bool _isOver;

    /// <summary>Raised when the player selects a cell, and with null when they cancel the selection.</summary>
    public event Action<BingoMissionData.MissionData?>? Selected;

    public void SetInfo(BingoMissionData bingo)
    {
        foreach (var cell in _cellList) cell.Node.Destroy();
        _cellList.Clear();
        _feast.Active = _ball.Active = false;
        _isOver = bingo.IsBingoMissionRewardedMax();
        var center = new Vector2((BingoRules.BoardSize - 1) / 2f);
        foreach (var mission in bingo.missionDataList ?? [])
        {
            var cell = _cell.Instantiate(World, Node).Require<UIBingoMissionBoardCell>();
            cell.Node.Rect!.AnchoredPosition = (new Vector2(mission.coord.x, mission.coord.y) - center) * _cellSize;
            cell.SetInfo(bingo, mission, _lines.PictureOfNextBox(bingo), OnBtnCell);
            _cellList.Add(cell);
        }
    }

    public UIBingoMissionBoardCell? GetCell(Coord coord) => _cellList.Find(cell => cell.Mission.coord == coord);

    void OnBtnCell(UIBingoMissionBoardCell tapped)
    {
        if (_isOver || tapped.Mission.isRewarded) return;
        var isNew = !tapped.IsSelected;
        foreach (var cell in _cellList)
        {
            cell.IsSelected = isNew && cell == tapped;
            cell.IsInLineOfSelected = isNew && cell != tapped && IsInLine(cell, tapped);
            cell.StopHint();
        }
        Selected?.Invoke(isNew ? tapped.Mission : null);
    }

    /// <summary>True if the cells are in the same row or column.</summary>
    static bool IsInLine(UIBingoMissionBoardCell one, UIBingoMissionBoardCell other) =>
        one.Mission.coord.x == other.Mission.coord.x || one.Mission.coord.y == other.Mission.coord.y;

    public void ShowRecommend(BingoMissionData.MissionData? mission)
    {
        if (mission is not null) GetCell(mission.coord)?.PlayHint();
    }

    /// <summary>A ball hops over the open cells, slower and slower, until it stops on the drawn one.</summary>
    public IEnumerator<Wait> ProcessDraw(Coord drawn)
    {
        var open = _cellList.FindAll(static cell => !cell.Mission.isRewarded && !cell.Mission.IsAchieved());
        var last = open.FindIndex(cell => cell.Mission.coord == drawn);
        // The ball visits every open cell in turn, because this step and the number of open cells have no common divisor.
        var step = open.Count % 7 == 0 ? 5 : 7;
        for (var left = open.Count > 1 && last >= 0 ? _hops : -1; left >= 0; left--)
        {
            var (cell, seconds) = (open[(last + left * step) % open.Count], float.Lerp(_lastHop, _firstHop, (float)left / _hops));
            if (!cell.Exists()) yield break;
            if (left == _hops) _ball.Rect!.AnchoredPosition = cell.Node.Rect!.AnchoredPosition;
            _ball.Active = true;
            _ball.MoveAnchoredTo(cell.Node.Rect!.AnchoredPosition, seconds).Ease(Ease.OutQuad);
            _ball.Sequence().Append(_ball.ScaleTo(1.3f, seconds / 2).Ease(Ease.OutQuad)).Append(_ball.ScaleTo(1, seconds / 2).Ease(Ease.InQuad));
            yield return Wait.Seconds(seconds);
            World.Sounds.Play("sfx_bingo_tilePlace");
        }
        yield return Wait.Seconds(_lastHop);
        _ball.Active = false;
    }

    public void HideStamp(Coord coord) => GetCell(coord)?.HideStamp();

    public void DropStamp(Coord coord)
    {
        if (GetCell(coord) is not { } cell) return;
        cell.DropStamp();
        _feast.WorldPosition = cell.Node.WorldPosition;
        _feast.Active = BingoRules.HasSpecialReward(cell.Mission);
    }

    /// <summary>Shows the cells of a new board, diagonal by diagonal, from the upper left to the lower right.</summary>
    public IEnumerator<Wait> ProcessShowNew()
    {
        foreach (var cell in _cellList) cell.Node.Active = false;
        foreach (var diagonal in _cellList.GroupBy(static cell => cell.Mission.coord.x - cell.Mission.coord.y)
            .OrderBy(static diagonal => diagonal.Key))
        {
            foreach (var cell in diagonal) cell.Appear();
            World.Sounds.Play("sfx_bingo_tilePlace");
            yield return Wait.Seconds(_delayBetweenDiagonals);
        }
        World.Sounds.Play("sfx_bingo_newBingo_pop");
    }

    /// <summary>Called when the board is finished: turns over all cells that are still open, one after the other.</summary>
    public IEnumerator<Wait> ProcessShowParty()
    {
        var open = _cellList.FindAll(static cell => cell.IsParty);
        foreach (var cell in open) cell.HideStamp();
        foreach (var cell in open)
        {
            yield return Wait.Seconds(_delayBetweenPartyCells);
            cell.TurnOver();
            World.Sounds.Play("sfx_bingo_tilePlace");
        }
    }

    /// <summary>Lights up each new full line, cell by cell.</summary>
    public IEnumerator<Wait> ProcessShowLines(BingoMissionData bingo)
    {
        var progress = BingoRules.GetBingoMissionProgressInfo(bingo);
        var rows = progress.completedButNotRewardedLineList_horizontal!.Select(y => _cellList.FindAll(cell => cell.Mission.coord.y == y));
        var columns = progress.completedButNotRewardedLineList_vertical!.Select(x => _cellList.FindAll(cell => cell.Mission.coord.x == x));
        foreach (var line in rows.Concat(columns))
            foreach (var cell in line)
            {
                cell.ShowLine();
                World.Sounds.Play("sfx_bingo_line_check");
                yield return Wait.Seconds(_delayBetweenLineCells);
            }
    }
}
