namespace Fernwick;

/// <summary>Shows what a mission asks for, and its progress.</summary>
public sealed class UIMissionInfo : Component
{
    const string DimmerID = "UIMissionInfo.CountUp";

    /// <summary>Seconds before the gauge moves, so that the player sees its old value.</summary>
    const float LookSeconds = 0.35f;

    /// <summary>Seconds before the bubble about hard levels opens.</summary>
    const float SecondsToArrive = 1;

    Image _icon = null!;
    Text? _descText = null;
    UICountGauge _gauge = null!;

    /// <summary>Shown once the mission is done.</summary>
    Node? _done = null;

    UIRewardRow? _reward = null;

    /// <summary>Place of the bubble about hard levels, if there is text below the gauge that it must not cover; else null.</summary>
    Node? _hint = null;

    /// <summary>True once the mission is done, also while the gauge still moves.</summary>
    bool _isDone;

    public void SetInfo(MissionData row, int progress)
    {
        _icon.Picture = row.GetIcon();
        _descText?.Value = row.GetDescription();
        _reward?.SetInfo(row.GetRewardData());
        _gauge.Show(Math.Min(progress, row.missionGoalCount), row.missionGoalCount);
        _isDone = progress >= row.missionGoalCount;
        _done?.Active = _isDone;
        if (CountsWins(row) && !_isDone && Global.Notes is { hasReadOfHardLevels: false })
            StartRoutine(ProcessTellOfHardLevels());
    }

    static bool CountsWins(MissionData row) =>
        row.missionGoalCount > 1 && row.GetMissionTypeData()?.missionType is MissionType.ClearLevelNormal or MissionType.ClearLevelAtFirstTry;

    /// <summary>Opens a bubble about hard levels, only once, as soon as nothing covers the mission.</summary>
    IEnumerator<Wait> ProcessTellOfHardLevels()
    {
        yield return Wait.Seconds(SecondsToArrive);
        while (UIManager.IsDimmerEnabled() || PopupManager.I.GetCurrPopupData()?.Popup != Node.FindUp<APopup>()) yield return Wait.NextFrame;
        if (_isDone || Global.Notes is not { hasReadOfHardLevels: false }) yield break;
        Global.ChangeNotes(static notes => notes.hasReadOfHardLevels = true);
        UIMsgModeless.Tell(StringDataManager.I.GetString("mission.hard_counts_more"), _hint ?? _gauge.Node,
            _hint is null ? DirectionFlag.Bottom : DirectionFlag.Top, nameof(UIMissionInfo));
    }

    /// <summary>Counts from the progress that the player last saw to this one. If the mission is done now, the player can't leave or take the prize
    /// before the end, but a touch ends the counting.</summary>
    public IEnumerator<Wait> CountUp(MissionData row, int progress)
    {
        var isDone = progress >= row.missionGoalCount;
        using var touches = isDone ? TopDimmer.I.Hold(DimmerID) : null;
        yield return Wait.For(TopDimmer.I.WaitUnlessTouched(LookSeconds));
        yield return Wait.For(ShowInfo(row, progress));
        _icon.Node.Get<TweenAnimation>()?.Restart();
        World.Sounds.Play(isDone ? "sfx_common_complete" : "sfx_common_complete2");
    }

    /// <summary>Moves the gauge to this progress.</summary>
    public IEnumerator<Wait> ShowInfo(MissionData row, int progress)
    {
        _isDone = progress >= row.missionGoalCount;
        yield return Wait.For(_gauge.Run(Math.Min(progress, row.missionGoalCount), row.missionGoalCount));
        _done?.Active = _isDone;
    }
}

public sealed partial class PlayerNotes
{
    /// <summary>True once the player has read that a hard level counts as several wins.</summary>
    public bool hasReadOfHardLevels;
}
