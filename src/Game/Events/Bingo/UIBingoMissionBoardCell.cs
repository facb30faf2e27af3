namespace Fernwick;

/// <summary>A cell of the bingo board: open, finished, or part of a full line.</summary>
public sealed class UIBingoMissionBoardCell : Component
{
    static readonly string[] _stamps = ["paw", "star", "sprout", "acorn"];

    /// <summary>Pictures for cells that are still open when the board is finished.</summary>
    static readonly string[] _partyPictures = ["pieces/purple", "ui/pinwheel", "lobby/balloon", "merge/lanterns_5"];

    Image _background = null!, _icon = null!, _stamp = null!, _box = null!;
    Text _countText = null!;
    Node _line = null!, _gift = null!, _selected = null!, _pin = null!, _inLine = null!, _last = null!;
    Group _group = null!;
    TweenAnimation _drop = null!, _hint = null!, _appear = null!, _lineTween = null!, _turn = null!;
    Action<UIBingoMissionBoardCell>? _onBtn;

    public BingoMissionData.MissionData Mission { get; private set; } = null!;

    /// <summary>True if the player plays for another cell.</summary>
    bool _isPale;

    /// <summary>True if the board is finished, but this cell is not.</summary>
    public bool IsParty { get; private set; }

    public bool IsSelected
    {
        get => _selected.Active;
        set => (_selected.Active, _group.Alpha) = (value, _isPale && !value ? 0.88f : 1);
    }

    /// <summary>True if the selected cell is in the same row or column.</summary>
    public bool IsInLineOfSelected { set => _inLine.Active = value; }

    public void SetInfo(BingoMissionData bingo, BingoMissionData.MissionData mission, Picture boxOfLine, Action<UIBingoMissionBoardCell> onBtn)
    {
        (Mission, _onBtn) = (mission, onBtn);
        var row = DataManager.I.GetMissionData(mission.ID)!;
        _icon.Picture = row.GetIcon();
        _countText.Value = row.missionGoalCount > 1 ? $"{row.missionGoalCount}" : "";
        IsParty = bingo.IsBingoMissionRewardedMax() && !mission.isRewarded;
        _stamp.Picture = IsParty ? Picture.Get(_partyPictures[PictureIndexOf(bingo, mission.coord)]) : StampOf(bingo, mission.coord);
        _line.Active = bingo.rewardedLineList?.Exists(line => BingoRules.IsOnLine(mission.coord, line)) is true;
        _last.Active = _box.Node.Active = !bingo.IsBingoMissionRewardedMax() && BingoCells.CompletesLine(bingo, mission);
        _box.Picture = boxOfLine;
        _isPale = bingo.HasPlayingMission() && !IsParty && !mission.IsAchieved();
        IsSelected = mission.coord == bingo.playingMissionCoord && !mission.isRewarded;
        _pin.Active = IsSelected && !mission.IsAchieved();
        ShowDone(IsParty || mission.isRewarded || mission.IsAchieved());
    }

    /// <summary>Returns the picture of a finished cell.</summary>
    public static Picture StampOf(BingoMissionData bingo, Coord coord) => Picture.Get($"events/bingo_stamp_{_stamps[PictureIndexOf(bingo, coord)]}");

    /// <summary>Returns an index for the picture of a cell. On another board it is different.</summary>
    static int PictureIndexOf(BingoMissionData bingo, Coord coord) => (int)((coord.x + coord.y * 3 + bingo.UID) % _stamps.Length);

    void ShowDone(bool isDone)
    {
        (_icon.Node.Active, _countText.Node.Active, _stamp.Node.Active) = (!isDone, !isDone, isDone);
        _gift.Active = isDone && !IsParty && !Mission.isRewarded;
        var look = isDone ? IsParty ? "party" : "done" : $"{DataManager.I.GetMissionData(Mission.ID)!.difficulty}".ToLowerInvariant();
        _background.Picture = Picture.Get($"events/bingo_cell_{look}");
    }

    public void HideStamp() => ShowDone(false);

    public void DropStamp()
    {
        ShowDone(true);
        _drop.Restart();
    }

    /// <summary>Shows the picture for a finished board.</summary>
    public void TurnOver()
    {
        ShowDone(true);
        _turn.Restart();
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
