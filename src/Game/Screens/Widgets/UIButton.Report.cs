using System.Text;

namespace Fernwick;

/// <summary>Reports clicks to the analytics, with the button and its screen.</summary>
public sealed partial class UIButton
{
    const int MaxHierarchyContentLength = 90;

    /// <summary>True if the button says yes.</summary>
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
            path[..Math.Min(path.Length, MaxHierarchyContentLength)]);
    }

    /// <summary>Returns the names of all nodes from the screen to the button, each shortened to its first letter,
    /// capitals and digits: "Shop/R/bC".</summary>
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
