namespace Fernwick;

/// <summary>Shows a part of a reward, with its number or time. A touch opens an explanation.
/// If the icon lies on a button, the finger must be held for that.</summary>
public sealed class UIRewardIcon : Component, IPointerClick
{
    const float PopSeconds = 0.3f, ReadSeconds = 0.25f, HoldSeconds = 0.4f;

    /// <summary>`WidthForWords`: width of the picture from which the mark with the level has its full size.
    /// `LeastWidthForWords`: below this width, the mark is hidden.</summary>
    const float WidthForWords = 150, LeastWidthForWords = 105;

    /// <summary>Factor for the width of a shared mark's text, which may name two levels.</summary>
    const float WiderWords = 1.4f;

    /// <summary>A shared mark is as wide as the distance from its first to its last icon, plus this part of a single mark's width.</summary>
    const float PartOfEnds = 0.65f;

    Image _icon = null!;
    Text _countText = null!;

    /// <summary>Name beside the picture; null where there is no room.</summary>
    readonly Text? _name = null;

    /// <summary>A clock, shown if the thing is for a time and its picture doesn't say so.</summary>
    Node _timer = null!;

    /// <summary>Says that the thing is in the inbox or the gallery; null where there is no room.</summary>
    readonly Text? _placeText = null;

    /// <summary>False where there is no room for explanations, as in a bubble.</summary>
    readonly bool _explains = true;

    /// <summary>False if the icon never gets the mark with the level, as for things that come on a later day.</summary>
    readonly bool _tellsLevel = true;

    /// <summary>False where many things lie close together: the number 1 is then left out.</summary>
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

    /// <summary>Scales the icon as the row demands.</summary>
    internal void SetScale(float scale)
    {
        Node.Scale = new(scale);
        if (_icon.Node.Rect!.Size.X * scale < LeastWidthForWords) HideOpenLevel();
    }

    /// <summary>True if the icon has a mark with the level from which the player can use the thing.</summary>
    internal bool IsMarked => _fromLevel is not null;

    /// <summary>Width of the mark with the level.</summary>
    internal float MarkWidth => _fromLevel!.Rect!.Size.X * _fromLevel.Scale.X;

    /// <summary>Replaces the level marks of these icons, which are side by side, by one wide mark.
    /// `step`: distance from one icon to the next.</summary>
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

    /// <summary>Shows a mark with the level from which the player can use the thing, if that is still to come.</summary>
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

    /// <summary>A finger that rests on the icon opens its explanation. The button below it is then not pressed.</summary>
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

    /// <summary>Shows that the thing is taken: it swells, shines and disappears.</summary>
    public IEnumerator<Wait> ShowObtain()
    {
        World.Sounds.Play("sfx_neverEndingParade_rewardActivate");
        Template.Get("Effect/Reward/particle_ui_getReward").Instantiate(World, _icon.Node);
        yield return Node.ScaleTo(Node.Scale * 1.25f, PopSeconds / 2).Ease(Ease.OutQuad);
        yield return Node.ScaleTo(0, PopSeconds / 2).Ease(Ease.InQuad);
    }

    /// <summary>Shows the factor, and then the multiplied number.</summary>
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
