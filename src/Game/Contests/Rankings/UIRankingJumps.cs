namespace Fernwick;

/// <summary>Two buttons that scroll a long ranking up or down: to the player's row first, and then to the end.
/// They are hidden while the list is at rest.</summary>
public sealed class UIRankingJumps : Component
{
    const float RestSeconds = 2, JumpSeconds = 0.5f;

    UIScrollRankingList _list = null!;
    Node _up = null!, _down = null!;
    double _restsAt;

    protected override void OnEnable() => _list.ScrollView.Moved += OnMoved;
    protected override void OnDisable() => _list.ScrollView.Moved -= OnMoved;
    void OnMoved(ScrollView view) => _restsAt = World.Clock.Now + RestSeconds;

    protected override void OnUpdate()
    {
        var isShown = World.Clock.Now < _restsAt && !_list.IsRankChanging && _list.GetDataCount() > 0;
        var height = _list.ScrollView.NormalizedPosition.Y;
        (_up.Active, _down.Active) = (isShown && height < 1, isShown && height > 0);
    }

    void OnBtnUp() => JumpTo(_list.MyPlace >= 0 && _list.MyPlace < _list.GetIndexAt() ? _list.MyPlace : 0);
    void OnBtnDown() => JumpTo(_list.MyPlace > _list.GetIndexAt() ? _list.MyPlace : _list.GetDataCount() - 1);

    /// <summary>Does nothing if the list was emptied just now.</summary>
    void JumpTo(int place)
    {
        if (_list.GetDataCount() > 0) _list.MoveTo(place, JumpSeconds);
    }
}
