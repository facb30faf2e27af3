namespace Fernwick;

/// <summary>Shows a longer text of the host, page by page.</summary>
public sealed class UIDialogue : APopup
{
    public sealed record Param(string Contents, bool EnableDimmer = true);

    /// <summary>Shown while there are more pages.</summary>
    Node _next = null!;

    /// <summary>Darkens what lies behind.</summary>
    Node _dimmer = null!;
    Text _contentsText = null!;
    readonly Queue<string> _pages = [];

    public override PopupID PopupID => PopupID.Dialogue;

    protected override void OnUISetInfo()
    {
        var param = GetParam() as Param ?? new("");
        _dimmer.Active = param.EnableDimmer;
        _pages.Clear();
        foreach (var page in Divide(param.Contents)) _pages.Enqueue(page);
        ShowPage();
    }

    /// <summary>Divides the text into pages, each with as much as there is room for. Breaks behind blanks, line ends and full stops.</summary>
    IEnumerable<string> Divide(string text)
    {
        while (text.Length > 0)
        {
            var end = text.Length;
            while (!Fits(text[..end]) && end > 1 && text.LastIndexOfAny([' ', '\n', '。'], end - 2) is > 0 and var cut) end = cut + 1;
            yield return text[..end].TrimEnd();
            text = text[end..].TrimStart();
        }
    }

    bool Fits(string page)
    {
        _contentsText.Value = page;
        var room = _contentsText.Node.Rect!.Size;
        return _contentsText.Measure(room.X).Y <= room.Y;
    }

    void ShowPage()
    {
        _contentsText.Value = _pages.TryDequeue(out var page) ? page : "";
        _next.Active = _pages.Count > 0;
    }

    void OnBtnNext()
    {
        if (_pages.Count == 0) Pop();
        else ShowPage();
    }

    protected override bool OnPlayAuto(AutoPlayData autoPlayData)
    {
        OnBtnNext();
        return true;
    }
}
