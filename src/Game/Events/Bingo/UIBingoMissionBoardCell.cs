namespace Fernwick;

/// A mission on the bingo board: open, done, or part of a full line.
public sealed class UIBingoMissionBoardCell : Component
{
    static readonly string[] stamps = ["paw", "star", "sprout", "acorn"];

    Image _background = null!, _icon = null!, _stamp = null!, _box = null!;
    Text _countText = null!;
    Node _line = null!, _gift = null!, _selected = null!, _pin = null!, _inLine = null!, _last = null!;
    Group _group = null!;
    TweenAnimation _drop = null!, _hint = null!, _appear = null!, _lineTween = null!;
    Action<UIBingoMissionBoardCell>? _onBtn;

    public BingoMissionData.MissionData Mission { get; private set; } = null!;

    /// There is nothing to do for it now: the board is over, or another one is played for.
    bool _isPale;

    public bool IsSelected
    {
        get => _selected.Active;
        set => (_selected.Active, _group.Alpha) = (value, _isPale && !value ? 0.5f : 1);
    }

    /// The selected cell is in the same row or column.
    public bool IsInLineOfSelected { set => _inLine.Active = value; }

    public void SetInfo(BingoMissionData bingo, BingoMissionData.MissionData mission, Picture boxOfLine, Action<UIBingoMissionBoardCell> onBtn)
    {
        (Mission, _onBtn) = (mission, onBtn);
        var row = DataManager.I.GetMissionData(mission.ID)!;
        _icon.Picture = row.GetIcon();
        _countText.Value = row.missionGoalCount > 1 ? $"{row.missionGoalCount}" : "";
        _stamp.Picture = Picture.Get($"events/bingo_stamp_{stamps[(mission.coord.x + mission.coord.y * 3) % stamps.Length]}");
        _line.Active = bingo.rewardedLineList is { } lines && (lines.Contains(mission.coord.y) || lines.Contains(~mission.coord.x));
        _last.Active = _box.Node.Active = !bingo.IsBingoMissionRewardedMax() && BingoCells.CompletesLine(bingo, mission);
        _box.Picture = boxOfLine;
        _isPale = (bingo.IsBingoMissionRewardedMax() || bingo.HasPlayingMission()) && !mission.IsAchieved();
        IsSelected = mission.coord == bingo.playingMissionCoord && !mission.isRewarded;
        _pin.Active = IsSelected && !mission.IsAchieved();
        ShowDone(mission.isRewarded || mission.IsAchieved());
    }

    void ShowDone(bool isDone)
    {
        (_icon.Node.Active, _countText.Node.Active, _stamp.Node.Active) = (!isDone, !isDone, isDone);
        _gift.Active = isDone && !Mission.isRewarded;
        var look = isDone ? "done" : $"{DataManager.I.GetMissionData(Mission.ID)!.difficulty}".ToLowerInvariant();
        _background.Picture = Picture.Get($"events/bingo_cell_{look}");
    }

    public void HideStamp() => ShowDone(false);

    public void DropStamp()
    {
        ShowDone(true);
        _drop.Restart();
    }

    public void ShowLine()
    {
        _line.Active = true;
        _lineTween.Restart();
    }

    public void Appear()
    {
        Node.Active = true;
        _appear.Restart();
    }

    public void PlayHint() => _hint.Restart();
    public void StopHint() => _hint.Rewind();

    void OnBtn() => _onBtn?.Invoke(this);
}
