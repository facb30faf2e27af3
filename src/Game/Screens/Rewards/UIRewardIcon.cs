namespace Fernwick;

/// A thing and how many of it, or for how long. A touch tells what it is; on a button, a finger that rests there.
public sealed class UIRewardIcon : Component, IPointerClick
{
    const float PopSeconds = 0.3f, ReadSeconds = 0.25f, HoldSeconds = 0.4f;

    /// The picture's, where words on it have their own size, and where they could no longer be read.
    const float WidthForWords = 150, LeastWidthForWords = 105;

    /// For two levels in place of one.
    const float WiderWords = 1.4f;

    /// Of one mark's width, so much lies beyond the middles of the first and the last icon that share it.
    const float PartOfEnds = 0.65f;

    Image _icon = null!;
    Text _countText = null!;

    /// Where there is room for it beside the picture.
    readonly Text? _name = null;

    /// A clock beside what runs for a time.
    Node _timer = null!;

    /// Says that it waits in the inbox or the gallery, where there is room for that.
    readonly Text? _placeText = null;

    /// Off where there is no room for words, as in a bubble.
    readonly bool _explains = true;

    /// Off for what comes on a later day.
    readonly bool _tellsLevel = true;

    /// Off where many things lie close together: one of a kind is seen without a number.
    readonly bool _tellsOne = true;

    int _multiCount = 1;
    Node? _fromLevel;
    float _held;

    public RewardItem Item { get; private set; }

    public void SetInfo(RewardItem item, int multiCount = 1)
    {
        (Item, _multiCount) = (item, multiCount);
        _icon.Picture = item.Icon;
        _icon.TakesPointer = _explains;
        _countText.Value = _tellsOne || item.Amount != "1" ? item.Amount : "";
        _name?.Value = item.Name;
        _timer.Active = item.NeedsClock;
        _placeText?.Value = item.Place;
        ShowOpenLevel();
    }

    /// As a row has room for it.
    internal void SetScale(float scale)
    {
        Node.Scale = new(scale);
        if (_icon.Node.Rect!.Size.X * scale < LeastWidthForWords) HideOpenLevel();
    }

    /// Says from when on it can be used.
    internal bool IsMarked => _fromLevel is not null;

    /// How wide that is, with what it hangs below as the measure.
    internal float MarkWidth => _fromLevel!.Rect!.Size.X * _fromLevel.Scale.X;

    /// One mark for all of these, which stand side by side.
    internal static void ShareMark(ReadOnlySpan<UIRewardIcon> icons, float step)
    {
        var (mark, first, last) = (icons[0]._fromLevel!, int.MaxValue, 0);
        foreach (var icon in icons)
        {
            var level = DataManager.I.GetContentsOpenLevel(icon.Item.Opens);
            (first, last) = (Math.Min(first, level), Math.Max(last, level));
            if (icon != icons[0]) icon.HideOpenLevel();
        }
        mark.Find<Text>()!.Value = StringDataManager.I.GetString("common.title_level", first == last ? $"{first}" : $"{first}–{last}");
        var rect = mark.Rect!;
        rect.AnchoredPosition += new Vector2((icons.Length - 1) * step / 2, 0);
        rect.SizeDelta = rect.SizeDelta with { X = (icons.Length - 1) * step / mark.Scale.X + rect.SizeDelta.X * PartOfEnds };
        mark.Child("words")!.Rect!.SizeDelta *= new Vector2(WiderWords, 1);
    }

    /// From when on the player can use it, as long as that is still to come.
    void ShowOpenLevel()
    {
        HideOpenLevel();
        if (!_explains || !_tellsLevel || !Item.IsLocked) return;
        _fromLevel = Template.Get("UI/Common/FromLevel").Instantiate(World, Node);
        _fromLevel.Scale = new(Math.Min(1, _icon.Node.Rect!.Size.X / WidthForWords));
        _fromLevel.Find<Text>()!.Value = StringDataManager.I.GetString("common.title_level", DataManager.I.GetContentsOpenLevel(Item.Opens));
    }

    void HideOpenLevel()
    {
        _fromLevel?.Destroy();
        _fromLevel = null;
    }

    public void OnPointerClick(PointerPress press)
    {
        if (!_explains || Node.FindUp<UIButton>() is not null || Item.Description is not { Length: > 0 } text) return;
        World.Sounds.Play("sfx_common_click");
        UIMsgModeless.Show(text, Node, DirectionFlag.Top | DirectionFlag.Bottom, $"{nameof(UIRewardIcon)} {Node.Path}");
    }

    /// The button below it is not pressed then.
    protected override void OnUpdate()
    {
        var press = World.Pointer.Press;
        var before = _held;
        _held = _explains && World.Input.IsPointerDown && !press.IsDragging && press.Over == _icon ? _held + World.Clock.Delta : 0;
        if (before >= HoldSeconds || _held < HoldSeconds) return;
        if (Node.FindUp<UIButton>() is not { } button || Item.Description is not { Length: > 0 } text) return;
        button.LetGo();
        UIMsgTooltip.Show(text, Node, DirectionFlag.Top | DirectionFlag.Bottom);
    }

    /// It is taken: it swells, shines, and is gone.
    public IEnumerator<Wait> ShowObtain()
    {
        World.Sounds.Play("sfx_neverEndingParade_rewardActivate");
        Template.Get("Effect/Reward/particle_ui_getReward").Instantiate(World, _icon.Node);
        yield return Node.ScaleTo(Node.Scale * 1.25f, PopSeconds / 2).Ease(Ease.OutQuad);
        yield return Node.ScaleTo(0, PopSeconds / 2).Ease(Ease.InQuad);
    }

    /// How many times it counts, and then what that makes.
    public IEnumerator<Wait> ShowMultiCount()
    {
        if (_multiCount < 2) yield break;
        var badge = Template.Get("UI/Common/RateBadge").Instantiate(World, _icon.Node);
        badge.Find<Text>()!.Value = $"×{_multiCount}";
        badge.Scale = Vector2.Zero;
        yield return badge.ScaleTo(1, PopSeconds).Ease(Ease.OutBack);
        yield return Wait.Seconds(ReadSeconds);
        World.Sounds.Play("sfx_common_hotTime_multiply");
        _countText.Value = Item.Times(_multiCount).Amount;
        badge.Destroy();
        _countText.Node.Scale = new(1.4f);
        yield return _countText.Node.ScaleTo(1, PopSeconds).Ease(Ease.OutBack);
    }
}
