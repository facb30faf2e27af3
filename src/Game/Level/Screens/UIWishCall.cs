namespace Fernwick;

/// <summary>Shows the wish of the day after the first move, if the player has not read it at the fair:
/// it may be fulfilled before the player is back there.</summary>
public sealed class UIWishCall : Component
{
    UIMissionBubble _asks = null!;
    InGameManager _level = null!;

    protected override void OnCreate() => _level = World.Get<InGameManager>();
    protected override void OnEnable() => _level.OnStateChanged += OnStateChanged;
    protected override void OnDisable() => _level.OnStateChanged -= OnStateChanged;

    void OnStateChanged(InGameState state)
    {
        StopRoutines();
        _asks.Node.Active = false;
        if (state == InGameState.Play && _level.StartInfo.applyContents) StartRoutine(Process());
    }

    IEnumerator<Wait> Process()
    {
        // Messages of the level come first. Before the first move, the wish would look like another goal.
        while (_level.GoalManager.ElapsedMoveCount == 0 || UIManager.IsDimmerEnabled() || BehaviorTreeManager.I.IsShowing)
            yield return Wait.NextFrame;
        if (FindUnread() is not { } wish) yield break;
        _asks.Tell(wish.GetRow()!, () =>
        {
            wish.NoteIntroduced();
            _asks.Node.Active = false;
        });
    }

    /// <summary>Returns the open wish if the player has not read it, or null. The very first wish doesn't count: it has a popup of its own.</summary>
    static PlayerRecord.MissionData? FindUnread() =>
        Global.Player?.GetOpenWish() is { } wish && !wish.IsAchieved() && Global.Notes is { } notes && notes.ShowRefreshSingleQuest(wish.UID)
            && notes.toldContents.Contains(ContentsOpenType.SingleQuest) ? wish : null;
}
