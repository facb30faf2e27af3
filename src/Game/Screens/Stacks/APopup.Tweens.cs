namespace Fernwick;

/// How a popup grows in and shrinks out. What is below it moves to a node of its own for that, except for what shall stand still.
public abstract partial class APopup
{
    /// These neither grow nor fade.
    Node[] _nonTweeningChildren = [];

    /// Seconds for which it takes no touch once it stands there: it comes by itself, over what the player is still tapping.
    float _calmSeconds = 0;

    Group? _canvasGroup;

    /// Behind the content, to catch touches while it moves.
    Node? _backBlocker;

    public bool IsTweening { get; private set; }

    /// What the tweens scale and fade.
    public Group GetCanvasGroup()
    {
        if (_canvasGroup is not null) return _canvasGroup;
        var children = Node.Children.ToArray();
        _backBlocker = AddLayer("BackBlocker");
        _backBlocker.Add(new Image { Color = Color.Clear });
        var still = AddLayer("NonTweenPivot");
        var moving = AddLayer("TweenPivot");
        foreach (var child in children) child.SetParent(moving);
        foreach (var child in _nonTweeningChildren) child.SetParent(still);
        return _canvasGroup = moving.Add<Group>();
    }

    Node AddLayer(string name)
    {
        var layer = new Node(World, name, Node);
        var rect = layer.AddRect();
        (rect.AnchorMin, rect.AnchorMax) = (Vector2.Zero, Vector2.One);
        return layer;
    }

    /// Out of sight until its tween begins.
    public void PreProcessForPlayPushTween(PopupPushTweener tweener) => BeginTween(tweener).Alpha = 0;

    Group BeginTween(PopupPushTweener tweener)
    {
        var group = GetCanvasGroup();
        World.Tweens.Kill(this);
        IsTweening = true;
        group.Interactable = false;
        group.Node.Scale = new(tweener.FirstScale);
        _backBlocker!.Active = true;
        return group;
    }

    public void PlayPushTween(PopupPushTweener tweener)
    {
        var group = BeginTween(tweener);
        group.Alpha = 1;
        var (first, last) = (tweener.FirstDuration, tweener.LastDuration);
        Node.Sequence().RealTime().Id(this)
            .Insert(0, group.Node.ScaleTo(tweener.MiddleScale, first).Ease(tweener.ScaleFirstCurve))
            .Insert(first, group.Node.ScaleTo(tweener.LastScale, last).Ease(tweener.ScaleLastCurve))
            .AppendWait(_calmSeconds)
            .OnComplete(() =>
            {
                IsTweening = false;
                _backBlocker!.Active = false;
                group.Interactable = true;
            });
    }
}
