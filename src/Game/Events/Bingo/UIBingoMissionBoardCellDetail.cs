namespace Fernwick;

/// <summary>The panel below the board. It shows the mission that was touched or chosen, or else what to do next.</summary>
public sealed class UIBingoMissionBoardCellDetail : Component
{
    UIMissionInfo _missionInfo = null!;
    UIRewardRow _reward = null!;
    Node _mission = null!, _hint = null!, _btnPlay = null!, _btnSelect = null!, _line = null!;
    Image _box = null!;
    UIBingoMissionProgressInfo _lines = null!;
    Text _hintText = null!, _choiceText = null!;

    public BingoMissionData.MissionData? Shown { get; private set; }

    public void SetInfo(BingoMissionData bingo, BingoMissionData.MissionData? selected, int progress)
    {
        var playing = bingo.GetPlayingMissionData();
        var isOver = bingo.IsBingoMissionRewardedMax();
        Shown = isOver ? null : selected ?? (playing is { isRewarded: false } ? playing : null);
        (_mission.Active, _hint.Active) = (Shown is not null, Shown is null);
        _hintText.Value = StringDataManager.I.GetString(isOver ? "bingo.done"
            : bingo.missionDataList!.Exists(static cell => cell.isRewarded) ? "bingo.select_next" : "bingo.select_first");
        (_btnPlay.Active, _btnSelect.Active, _choiceText.Node.Active) = (false, false, false);
        if (Shown is null || DataManager.I.GetMissionData(Shown.ID) is not { } row) return;

        _missionInfo.SetInfo(row, progress);
        _reward.SetInfo(DataManager.I.GetRewardData(BingoRules.GetRewardID(Shown)));
        (_line.Active, _box.Picture) = (BingoCells.CompletesLine(bingo, Shown), _lines.PictureOfNextBox(bingo));
        var isAchieved = Shown.IsAchieved();
        // If no cell is chosen, the player can play for the shown one at once.
        var isNext = Shown == playing || !bingo.HasPlayingMission();
        (_btnPlay.Active, _btnSelect.Active) = (!isAchieved && isNext, !isAchieved && !isNext);
        // Say whether a cell is chosen: the shown one may only be a suggestion, and levels count for the chosen cell only.
        _choiceText.Node.Active = !isAchieved;
        _choiceText.Value = bingo.HasPlayingMission() ? StringDataManager.I.GetString("bingo.playing") : _hintText.Value;
    }

    public IEnumerator<Wait> ProcessShowProgress(BingoMissionData.MissionData cell) =>
        _missionInfo.ShowInfo(DataManager.I.GetMissionData(cell.ID)!, cell.progress);
}
