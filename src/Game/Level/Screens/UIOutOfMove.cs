namespace Fernwick;

/// <summary>Tells the player that the last move is gone: a ribbon comes from above, stays for a moment, and leaves below.
/// A touch hurries it.</summary>
public sealed class UIOutOfMove : APopup
{
    /// <summary>`OnExit`: called when the ribbon has left.</summary>
    public sealed record Param(Action OnExit);

    enum Step { None, Showing, Leaving }

    float _movingDuration = 0.3f, _showingDuration = 0.5f, _yOffset = 1100, _skipTweenSpeed = 1.5f;
    Node _outOfMoveTitle = null!;
    Step _step;

    public override PopupID PopupID => PopupID.OutOfMove;

    protected override void OnUIPush()
    {
        StopTitle();
        _step = Step.Showing;
        World.Sounds.Play("sfx_common_move");
        MoveTitle(0, _movingDuration).Ease(Ease.OutBack).OnComplete(() => Leave(_showingDuration, _movingDuration));
    }

    protected override void OnUIPop() => StopTitle();

    void StopTitle()
    {
        World.Tweens.Kill(_outOfMoveTitle);
        _outOfMoveTitle.Rect!.AnchoredPosition = new(0, _yOffset);
    }

    Tween MoveTitle(float y, float seconds) => _outOfMoveTitle.MoveAnchoredTo(new(0, y), seconds).Id(_outOfMoveTitle);

    void Leave(float delay, float seconds) => MoveTitle(-_yOffset, seconds).Delay(delay).Ease(Ease.InQuad).OnComplete(ShowContinuePopup);

    void ShowContinuePopup()
    {
        _step = Step.None;
        var next = ((Param)GetParam()!).OnExit;
        Pop();
        next();
    }

    /// <summary>The popup closes by itself. An attempt to close it makes the ribbon leave sooner.</summary>
    protected override bool CanClosePopup()
    {
        if (_step != Step.Showing) return _step == Step.None;
        _step = Step.Leaving;
        World.Tweens.Kill(_outOfMoveTitle);
        Leave(0, _movingDuration / _skipTweenSpeed);
        return false;
    }
}
