namespace Fernwick;

/// <summary>A sheet above the whole game that asks whether to buy.
/// It ignores all touches until the player has paused, so that nobody pays by accident.</summary>
public abstract class AStoreSheet<TAnswer> : Component
{
    const float SlideSeconds = 0.24f;

    /// <summary>Seconds before a touch beside the sheet closes it, so that the second tap of a double tap doesn't.</summary>
    const float MarginCalm = 0.4f;

    double _shownAt;

    protected Node _sheet = null!;
    Action<TAnswer>? _onAnswer;

    /// <summary>The answer that Escape and a touch beside the sheet give.</summary>
    protected abstract TAnswer Cancel { get; }

    /// <summary>Seconds after which touches count even if the player has not paused.</summary>
    protected virtual float LongestCalm => float.PositiveInfinity;

    protected static T Show<T>(string template, Action<TAnswer> onAnswer) where T : AStoreSheet<TAnswer>
    {
        var sheet = Template.Get(template).Instantiate(World.Current, UIManager.I.OverlayCanvas.Node).Require<T>();
        sheet._onAnswer = onAnswer;
        return sheet;
    }

    protected override void OnStart()
    {
        _shownAt = World.Clock.RealNow;
        var calm = new Calm(Node);
        calm.Begin();
        StartRoutine(calm.WaitForPause(Calm.BeforeSpending, LongestCalm));
        var place = _sheet.Rect!.AnchoredPosition;
        _sheet.Rect.AnchoredPosition = place - new Vector2(0, _sheet.Rect.Size.Y);
        _sheet.MoveAnchoredTo(place, SlideSeconds).Ease(Ease.OutCubic).RealTime();
    }

    /// <summary>Keys are read here: no screen gets them while the sheet is open.</summary>
    protected override void OnUpdate()
    {
        foreach (var press in World.Input.Keys)
        {
            if (press is { Key: Key.Escape, IsRepeat: false }) OnBtnCancel();
        }
    }

    void OnBtnCancel() => Answer(Cancel);

    void OnBtnMargin()
    {
        if (World.Clock.RealNow - _shownAt > MarginCalm) OnBtnCancel();
    }

    protected void Answer(TAnswer answer)
    {
        var onAnswer = _onAnswer;
        _onAnswer = null;
        if (onAnswer is null) return;
        Node.Destroy();
        onAnswer(answer);
    }
}
