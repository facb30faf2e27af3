namespace Fernwick;

/// <summary>The tweens on the template of an element. Some tweens move a node of their own, which is the parent of the view while they run.</summary>
public sealed class ElementTweeners : Component
{
    /// <summary>Scale of the view while the element is pressed.</summary>
    const float TouchDownScale = 0.8f;

    /// <summary>Tweens that were played since the last `StopAllTweens`.</summary>
    readonly List<TweenAnimation> _played = [];
    Action? _onCompleteLandTween, _onCompleteMoveTween, _onCompleteMatchMoveTween, _onCompleteInvalidTouchTweens;
    Node? _view, _originViewParent;

    /// <summary>Middle of the view, relative to the element's own cell.</summary>
    Vector2 _middle;

    public TweenAnimation? FallLandingTween { get; set; }
    public TweenAnimation? MoveTween { get; set; }
    public TweenAnimation? MatchMoveTween { get; set; }
    public TweenAnimation? ShuffleMoveTween { get; set; }
    public List<TweenAnimation> InvalidTouchTweens { get; set; } = [];

    /// <summary>Tween that runs while the beam of a colour power-up holds the element.</summary>
    public TweenAnimation? CCBeamConnectTween { get; set; }
    public List<TweenAnimation> TouchDownTweens { get; set; } = [];
    public List<TweenAnimation> TouchUpTweens { get; set; } = [];

    /// <summary>True if the template has touch tweens. Otherwise a press only shrinks the view.</summary>
    bool UsesTouchTweens => TouchDownTweens.Count > 0;

    public void SetViewTransform(Node? view, Vector2 middle = default) => (_view, _originViewParent, _middle) = (view, view?.Parent, middle);
    public void SetOnCompleteLandTween(Action callback) => _onCompleteLandTween = callback;
    public void SetOnCompleteMoveTween(Action callback) => _onCompleteMoveTween = callback;
    public void SetOnCompleteMatchMoveTween(Action callback) => _onCompleteMatchMoveTween = callback;

    public void SetOnCompleteInvalidTouchTweens(Action callback) => _onCompleteInvalidTouchTweens = callback;

    protected override void OnCreate()
    {
        var element = Node.FindUp<AElement>()?.Node;
        foreach (var tween in (ReadOnlySpan<TweenAnimation?>)[FallLandingTween, MoveTween, MatchMoveTween, ShuffleMoveTween])
            if (tween is not null) tween.Target ??= element;
        if (FallLandingTween is not null) FallLandingTween.Completed += () => _onCompleteLandTween?.Invoke();
        if (MoveTween is not null) MoveTween.Completed += () => _onCompleteMoveTween?.Invoke();
        if (ShuffleMoveTween is not null) ShuffleMoveTween.Completed += () => _onCompleteMoveTween?.Invoke();
        if (MatchMoveTween is not null) MatchMoveTween.Completed += () => _onCompleteMatchMoveTween?.Invoke();
        if (InvalidTouchTweens.Count > 0) InvalidTouchTweens[^1].Completed += OnCompleteInvalidTouchTweens;
    }

    /// <summary>Plays a tween from the current state. `to`: the world position where it ends; null for the tween's own end.</summary>
    public void Replay(TweenAnimation tween, Vector2? to = null)
    {
        tween.Node.Active = true;
        Play(tween, to is { } place ? (MotionValue)place : null);
    }

    void Play(TweenAnimation tween, MotionValue? to = null)
    {
        _played.AddUnique(tween);
        tween.Replay(null, to);
    }

    void OnCompleteInvalidTouchTweens()
    {
        PutViewBack();
        _onCompleteInvalidTouchTweens?.Invoke();
    }

    void PutViewBack()
    {
        if (!_view.Exists()) return;
        _view.SetParent(_originViewParent);
        _view.Place(Vector2.Zero);
    }

    void HandViewTo(Node node)
    {
        if (!_view.Exists()) return;
        _view.SetParent(node);
        _view.Place(Vector2.Zero);
    }

    public void StopAllTweens()
    {
        foreach (var tween in _played) tween.Kill();
        _played.Clear();
        if (CCBeamConnectTween is not null) CCBeamConnectTween.Node.Active = false;
    }

    public void PlayCCBeamConnectTween()
    {
        if (CCBeamConnectTween is null || !_view.Exists()) return;
        CCBeamConnectTween.Node.Active = true;
        CCBeamConnectTween.Node.Place(Vector2.Zero);
        HandViewTo(CCBeamConnectTween.Node);
        CCBeamConnectTween.Restart();
    }

    public void StopCCBeamConnectTween()
    {
        if (CCBeamConnectTween is not null) CCBeamConnectTween.Node.Active = false;
        PutViewBack();
    }

    public bool IsShaking => InvalidTouchTweens.Count > 0 && InvalidTouchTweens[^1].IsPlaying;

    public bool PlayInvalidTouchTweens()
    {
        if (InvalidTouchTweens.Count == 0) return false;
        InvalidTouchTweens[0].Node.Active = true;
        HandViewTo(InvalidTouchTweens[0].Node);
        foreach (var tween in InvalidTouchTweens) Play(tween);
        return true;
    }

    public void PlayTouchDownTweens() => PlayTouch(TouchDownTweens, TouchDownScale, Vector2.One);

    /// <summary>Plays the tweens for a release, from the scale that the press has reached.</summary>
    public void PlayTouchUpTweens() => PlayTouch(TouchUpTweens, 1, UsesTouchTweens ? TouchDownTweens[0].Node.Scale : Vector2.One);

    void PlayTouch(List<TweenAnimation> tweens, float scale, Vector2 start)
    {
        if (!UsesTouchTweens && _view.Exists()) _view.Scale = new(scale);
        if (!UsesTouchTweens || tweens.Count == 0) return;
        tweens[0].Node.Position = _middle;
        tweens[0].Node.Scale = start;
        tweens[0].Node.Active = true;
        HandViewTo(tweens[0].Node);
        if (_view.Exists()) _view.Position = -_middle;
        foreach (var tween in tweens) Play(tween);
    }
}
