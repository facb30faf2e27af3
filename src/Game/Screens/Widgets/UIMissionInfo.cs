namespace Fernwick;

/// What a mission asks for, and how far it is.
public sealed class UIMissionInfo : Component
{
    const string DIMMER_ID = "UIMissionInfo.CountUp";

    /// Before it moves, it has been seen.
    const float LookSeconds = 0.35f;

    /// Until something is said about it.
    const float SecondsToArrive = 1;

    Image _icon = null!;
    Text? _descText = null;
    UICountGauge _gauge = null!;

    /// Seen once it is done.
    Node? _done = null;

    UIRewardRow? _reward = null;

    /// Where what is said about it hangs, if there is something to read below its bar.
    Node? _hint = null;

    public void SetInfo(MissionData row, int progress)
    {
        _icon.Picture = row.GetIcon();
        _descText?.Value = row.GetDescription();
        _reward?.SetInfo(row.GetRewardData());
        _gauge.Show(Math.Min(progress, row.missionGoalCount), row.missionGoalCount);
        _done?.Active = progress >= row.missionGoalCount;
        if (CountsWins(row) && progress < row.missionGoalCount && Global.Notes is { hasReadOfHardLevels: false })
            StartRoutine(ProcessTellOfHardLevels());
    }

    static bool CountsWins(MissionData row) =>
        row.missionGoalCount > 1 && row.GetMissionTypeData()?.missionType is MissionType.ClearLevelNormal or MissionType.ClearLevelAtFirstTry;

    /// Once, as soon as nothing lies over it.
    IEnumerator<Wait> ProcessTellOfHardLevels()
    {
        yield return Wait.Seconds(SecondsToArrive);
        while (UIManager.IsDimmerEnabled() || PopupManager.I.GetCurrPopupData()?.Popup != Node.FindUp<APopup>()) yield return Wait.NextFrame;
        if (Global.Notes is not { hasReadOfHardLevels: false }) yield break;
        Global.ChangeNotes(static notes => notes.hasReadOfHardLevels = true);
        UIMsgModeless.Tell(StringDataManager.I.GetString("mission.hard_counts_more"), _hint ?? _gauge.Node,
            _hint is null ? DirectionFlag.Bottom : DirectionFlag.Top, nameof(UIMissionInfo));
    }

    /// What was done since the last look is counted before the player's eyes. Nobody can leave or take the prize before it is earned there,
    /// too: a touch brings it there at once.
    public IEnumerator<Wait> CountUp(MissionData row, int progress)
    {
        var isDone = progress >= row.missionGoalCount;
        using var touches = isDone ? TopDimmer.I.Hold(DIMMER_ID) : null;
        yield return Wait.For(TopDimmer.I.WaitUnlessTouched(LookSeconds));
        yield return Wait.For(ShowInfo(row, progress));
        _icon.Node.Get<TweenAnimation>()?.Restart();
        World.Sounds.Play(isDone ? "sfx_common_complete" : "sfx_common_complete2");
    }

    /// The gauge runs on to there.
    public IEnumerator<Wait> ShowInfo(MissionData row, int progress)
    {
        yield return Wait.For(_gauge.Run(Math.Min(progress, row.missionGoalCount), row.missionGoalCount));
        _done?.Active = progress >= row.missionGoalCount;
    }
}

public sealed partial class PlayerNotes
{
    /// That a hard level counts as several wins.
    public bool hasReadOfHardLevels;
}
