namespace Fernwick;

/// <summary>A bubble that shows what a box holds, with names if there are few things. The next touch closes it.</summary>
public sealed class UIRewardTooltip : ATip
{
    /// <summary>Height of a row.</summary>
    const float Height = 130;

    /// <summary>Height of the title above the rows.</summary>
    const float TitleHeight = 66;

    /// <summary>Length of a glance, which is a bubble that opens by itself, and the scale of its contents.</summary>
    const float GlanceSeconds = 2, GlanceScale = 0.8f;

    /// <summary>Largest number of things with names. More are only pictures side by side.</summary>
    const int MostNamed = 6;

    /// <summary>Width of the medal beside the reward for victories in a row.</summary>
    const float MedalWidth = 130;

    /// <summary>`More`: additional reward after this number of `Victories` in a row.</summary>
    sealed record Contents(GameRewardData Reward, GameRewardData? More, int Victories, bool IsGlance = false, string Title = "",
        bool IsSmall = false);

    UIRewardRow _row = null!, _named = null!, _moreRow = null!;
    Node _contents = null!, _more = null!, _medal = null!;
    Text _victories = null!, _title = null!;

    public override PopupID PopupID => PopupID.RewardTooltip;
    public override bool IsGlance => ((Contents)GetParam()!).IsGlance;

    protected override void OnUISetInfo()
    {
        var (reward, more, victories, isGlance, title, isSmall) = (Contents)GetParam()!;
        var items = RewardItems.GetRewardIconResultList(reward);
        var isNamed = !isSmall && !isGlance && more is null && items.Count <= MostNamed;
        _row.SetInfo(isNamed ? [] : items);
        _named.SetInfo(isNamed ? items : []);
        var row = isNamed ? _named : _row;
        _more.Active = more is not null;
        _moreRow.SetInfo(more);
        _victories.SetNumber(victories);
        var (height, below, above) = (Height * row.Rows, more is null ? 0 : Height, title == "" ? 0 : TitleHeight);
        var width = more is null ? 0 : MedalWidth + _moreRow.Width;
        _title.Value = title;
        _contents.Scale = new(isSmall || isGlance ? GlanceScale : 1);
        SetSize(new Vector2(Math.Max(Math.Max(row.Width, width), _title.Measure().X), height + below + above) * _contents.Scale);
        Move(_title.Node, new(0, (height + below) / 2));
        Move(row.Node, new(0, (below - above) / 2));
        Move(_more, new(0, -(height + above) / 2));
        Move(_medal, new((MedalWidth - width) / 2, 0));
        Move(_moreRow.Node, new(MedalWidth / 2, 0));
    }

    static void Move(Node node, Vector2 place) => node.Rect!.AnchoredPosition = place;

    /// <summary>Opens a small bubble with pictures only, for places where a large one would cover too much.</summary>
    public static void ShowSmall(GameRewardData reward, Node pivot) => Show(new(reward, null, 0, IsSmall: true), pivot, DirectionFlag.Top);

    public static void Show(GameRewardData reward, Node pivot, DirectionFlag direction = DirectionFlag.Top, GameRewardData? more = null,
        int victories = 0, string title = "") => Show(new(reward, more, victories, Title: title), pivot, direction);

    static void Show(Contents contents, Node pivot, DirectionFlag direction) => PopupManager.I.PushModeless(PopupID.RewardTooltip, contents, pivot,
        direction, $"{nameof(UIRewardTooltip)} {pivot.Path}", ModelessAutoPopType.PopMe);

    /// <summary>Opens the bubble for a moment, and waits until it has closed.
    /// Bubbles that the player has opened stay, and no other covers them.</summary>
    public static Wait Glance(GameRewardData reward, Node pivot, DirectionFlag direction = DirectionFlag.Top, GameRewardData? more = null,
        int victories = 0)
    {
        return PopupManager.I.StartRoutine(Process());

        IEnumerator<Wait> Process()
        {
            if (PopupManager.I.Contains(PopupType.Modeless)) yield break;
            Show(new(reward, more, victories, IsGlance: true), pivot, direction);
            var bubble = PopupManager.I.GetCurrPopupData();
            yield return Wait.Seconds(GlanceSeconds);
            if (PopupManager.I.GetCurrPopupData() == bubble) PopupManager.I.PopModeless();
        }
    }
}
