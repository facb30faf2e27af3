namespace Fernwick;

/// <summary>Pages with a tab each. Two buttons slide to the previous and the next page.</summary>
public sealed class UITabPageController : Component
{
    const string MoveDimmerID = "TAB_PAGE_MOVE";

    UITabController _tabController = null!;
    readonly List<Node> _tabPages = [];

    /// <summary>Holds the pages, and slides with them.</summary>
    Node _tabPageParent = null!;
    Node _prevButton = null!, _nextButton = null!;
    readonly float _moveDuration = 0.3f;

    /// <summary>Distance from one page to the next.</summary>
    readonly Vector2 _tabPageTerm = default;
    Easing _moveCurve = Ease.InOutQuad;

    public int CurrIndex { get; private set; } = -1;
    public IReadOnlyList<Node> Pages => _tabPages;

    protected override void OnCreate()
    {
        _tabController.OnTabChanged += Select;
        Select(0);
    }

    public void Select(int index)
    {
        if (index < 0 || index >= _tabPages.Count)
        {
            Log.Error("UI", $"Out of index. Index {index}, Length : {_tabPages.Count}");
            return;
        }
        CurrIndex = index;
        _tabPageParent.Place(Vector2.Zero);
        for (var i = 0; i < _tabPages.Count; i++)
        {
            _tabPages[i].Active = i == index;
            _tabPages[i].Place(Vector2.Zero);
        }
        _tabController.Select(index);
        (_prevButton.Active, _nextButton.Active) = (index > 0, index < _tabPages.Count - 1);
    }

    void OnBtnPrev() => Slide(-1);
    void OnBtnNext() => Slide(1);

    void Slide(int way)
    {
        if (CurrIndex + way >= 0 && CurrIndex + way < _tabPages.Count) StartRoutine(ProcessSlide(CurrIndex + way, _tabPageTerm * way));
    }

    IEnumerator<Wait> ProcessSlide(int index, Vector2 way)
    {
        using var touches = TopDimmer.I?.Hold(MoveDimmerID);
        _tabPages[index].Active = true;
        _tabPages[index].Place(way);
        yield return _tabPageParent.MoveTo(-way, _moveDuration).Ease(_moveCurve);
        Select(index);
    }
}
