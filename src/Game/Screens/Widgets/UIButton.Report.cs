using System.Text;

namespace Fernwick;

/// Tells the analytics which button of which screen was clicked.
public sealed partial class UIButton
{
    const int MAX_HIERARCHY_CONTENT_LENGTH = 90;

    /// An answer that says yes.
    public bool IsPositiveResponse { get; private set; } = true;

    void Report()
    {
        if (PageManager.I?.GetCurrPageData() is not { } page)
        {
            Log.Error("UI", "[ViewEvent.ButtonClick] null");
            return;
        }
        if (AnalyticsProxy.buttonClickEvent is not { } report) return;
        var popup = page.GetCurrPopupData();
        var path = MakeHierarchyPath();
        report(popup is null ? $"{page.PageID}" : $"{popup.PopupID}", IsPositiveResponse, popup is not null,
            path[..Math.Min(path.Length, MAX_HIERARCHY_CONTENT_LENGTH)]);
    }

    /// The names from the screen down to the button, of each only its capitals, digits and first letter: "Shop/R/bC".
    internal string MakeHierarchyPath()
    {
        var screen = Screens.Of(Node);
        var names = "";
        for (var node = Node; node is not null && node != screen?.Node && node != World.Root; node = node.Parent)
            names = names == "" ? node.Name : $"{node.Name}/{names}";
        var name = screen switch { APage page => $"{page.PageID}/", APopup popup => $"{popup.PopupID}/", _ => "" };
        return name + Abbreviate(names);
    }

    static string Abbreviate(string names)
    {
        var path = new StringBuilder();
        var isFirst = false;
        foreach (var letter in names)
        {
            if (!char.IsAsciiLetterLower(letter) || isFirst) path.Append(letter);
            isFirst = !char.IsAsciiLetter(letter);
        }
        return $"{path}";
    }
}
