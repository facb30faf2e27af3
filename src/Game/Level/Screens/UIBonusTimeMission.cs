namespace Fernwick;

/// <summary>Shows the progress of the fair task in this level during bonus time. The progress for the remaining moves is added at the end.</summary>
public sealed class UIBonusTimeMission : Component
{
    Image _icon = null!, _gainIcon = null!;
    Text _countText = null!, _gainText = null!;
    Node _gain = null!;
    TweenAnimation _change = null!;
    float _delayBeforeMove = 0.5f, _moveSeconds = 0.45f;

    int _moves, _gainOfMoves;
    Vector2 _gainPosition;

    protected override void OnCreate() => _gainPosition = _gain.Position;

    /// <summary>Shows the mission only if the level has brought it forward.</summary>
    public void SetInfo(PlayerView? before)
    {
        (_moves, _gain.Active) = (World.Get<InGameManager>().GoalManager.MoveCount, false);
        Node.Active = before?.BasicMissionData is { ID: not 0, currentMissionData: { } mission }
            && Global.Player!.BasicMissionData.currentMissionData is { } now && now.UID == mission.UID && now.progress > mission.progress;
        if (!Node.Active) return;
        _icon.Picture = _gainIcon.Picture = before!.BasicMissionData.currentMissionData!.GetRow()!.GetIcon();
        _gain.Position = _gainPosition;
        var withoutMoves = _moves == 0 ? Global.Player! : LevelCalls.PreviewWin(World.Get<InGameManager>(), before);
        _gainOfMoves = ProgressOf(Global.Player!) - ProgressOf(withoutMoves);
        Count(withoutMoves);
    }

    static int ProgressOf(PlayerView player) => player.BasicMissionData.currentMissionData!.progress;

    /// <summary>Hides `_gain`, which has another parent and would stay visible.</summary>
    protected override void OnDisable()
    {
        if (_gain.Exists()) _gain.Active = false;
    }

    void Count(PlayerView after)
    {
        var mission = after.BasicMissionData.currentMissionData!;
        _countText.Value = $"{mission.progress}/{mission.GetRow()!.missionGoalCount}";
        _change.Restart();
    }

    public void Show(int movesLeft)
    {
        if (!Node.Active) return;
        var gain = _moves == 0 ? 0 : _gainOfMoves * (_moves - movesLeft) / _moves;
        _gain.Active = gain > 0;
        _gainText.Value = Formats.GetCountText(gain);
        if (movesLeft == 0 && _moves > 0) StartRoutine(BringGain());
    }

    IEnumerator<Wait> BringGain()
    {
        if (_gain.Active)
        {
            yield return Wait.Seconds(_delayBeforeMove);
            yield return _gain.MoveWorldTo(_icon.Node.WorldPosition, _moveSeconds).Ease(Ease.InQuad);
            _gain.Active = false;
        }
        Count(Global.Player!);
        Template.Get("Effect/Reward/particle_ui_getReward").Instantiate(World, _icon.Node);
    }
}
