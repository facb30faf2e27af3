namespace Fernwick;

/// <summary>A word on a small plate, in the colours of its type.</summary>
public sealed class UINoticeBadge : Component
{
    public enum NoticeType { None = 0, Checked = 1, Unchecked = 2 }

    public sealed record NoticeTypeInfo
    {
        public NoticeType Type { get; init; }
        public Color Color1 { get; init; }
        public Color Color2 { get; init; }
    }

    readonly List<NoticeTypeInfo> _noticeTypeInfos = [];
    Image _colorImage1 = null!, _colorImage2 = null!;
    Text _text = null!;

    /// <summary>Shows a text in the colours of this type. If the type has none, the present colours stay.</summary>
    public void SetInfo(string text, NoticeType noticeType)
    {
        _text.Value = text;
        if (_noticeTypeInfos.Find(info => info.Type == noticeType) is { } found) SetColor(found.Color1, found.Color2);
    }

    public void SetColor(Color color1, Color color2) => (_colorImage1.Color, _colorImage2.Color) = (color1, color2);
    public void SetActive(bool active) => Node.Active = active;
}
