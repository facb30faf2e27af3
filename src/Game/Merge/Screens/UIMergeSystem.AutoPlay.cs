namespace Fernwick;

/// <summary>Lets automatic players use the merge board: they open the book, touch things at random, and return to the fair.</summary>
public sealed partial class UIMergeSystem
{
    const int StepsOfVisit = 30;

    int _autoSteps;

    /// <summary>ID of the last finished island on which an automatic player has opened the book.</summary>
    int _seenFinishedID;

    public void OnPlayAuto()
    {
        var isFinished = MergeManager.I.IsEpisodeClear;
        if (_autoSteps++ == 0 || isFinished && _seenFinishedID != MergeInfo.currentEpisodeID)
        {
            if (isFinished) _seenFinishedID = MergeInfo.currentEpisodeID;
            OnBtnElementMergeGuideBook();
        }
        else if (_autoSteps == 2 && _btnRewardInventory.Active) OnBtnOutFromRewardInventory();
        else if (_newEpisodeBtn.IsReady) OnBtnNewEpisodeConfirm();
        else if (isFinished || _autoSteps > StepsOfVisit || Global.Player!.GetEnergy() == 0) OnBtnChangeToMain();
        else TouchByChance();
    }

    void TouchByChance()
    {
        var cells = MergeManager.I.Board.Cells
            .Where(static cell => cell.MergeCoverElement is null && MergeInputController.IsValidCoord(cell.Coord)).ToList();
        var things = cells.FindAll(static cell => cell.MergeBaseElement is not null);
        if (World.Random.Value < 0.3f && _spawnerInfo.PressAny()) return;
        if (World.Random.Value < 0.7f && things.Count > 0) MergePlay.CheckTouchArea(things.GetRandom().Coord);
        else if (cells.Count > 1)
        {
            var from = cells.GetRandom();
            cells.Remove(from);
            MergePlay.CheckDrag(from.Coord, cells.GetRandom().Coord);
        }
    }
}
