namespace Fernwick;

/// <summary>Lists the lines that were typed lately, and the commands that can be used on this screen.</summary>
public sealed class UICheatList : AUIScrollList<UICheatListUnit, UICheatList.Item>
{
    /// <summary>A command with its row, or a line that was typed before.</summary>
    public sealed record Item(UICheat Console, string Line, CheatData? Row);

    public void SetInfo(UICheat console, IEnumerable<string> lines, string word)
    {
        var rows = DataManager.I.GetDatas<CheatData>().Where(IsOffered).Select(row => new Item(console, row.ID, row));
        var items = lines.Select(line => new Item(console, line, null)).Concat(rows);
        MakeList(items.Where(item => item.Line.Contains(word, StringComparison.OrdinalIgnoreCase)));
    }

    public static bool IsOffered(CheatData row) => row.level >= GetCheatLevel()
        && (row.availablePageCategory.Length == 0 || row.availablePageCategory.Contains(PageManager.I.GetCurrPageData()!.PageID))
        && (row.availablePopupCategory.Length == 0 || row.availablePopupCategory.Any(PopupManager.I.Contains));

    /// <summary>Returns the lowest `CheatData.level` that this build offers.</summary>
    public static int GetCheatLevel() => int.MaxValue;
}

public sealed class UICheatListUnit : AUIScrollListUnit<UICheatList.Item>
{
    Text _contentsText = null!, _descriptionText = null!;
    Node _detail = null!, _recent = null!;
    UICheatList.Item _item = null!;

    protected override void OnSetInfo(UICheatList.Item item)
    {
        _item = item;
        _contentsText.Value = item.Row is { } row ? $"{row.ID} <color=#B9A4DC>{string.Join(' ', row.paramNames)}</color>" : item.Line;
        _descriptionText.Value = item.Row?.description ?? "Typed before.";
        (_detail.Active, _recent.Active) = (item.Row is not null, item.Row is null);
    }

    void OnBtnSelect() => _item.Console.Select(_item.Row is null ? _item.Line : $"{_item.Line} ");

    void OnBtnDetail()
    {
        var detail = new UIMsgBox.Param { Title = _item.Line, Contents = Describe(_item.Row!), OKButton = "ok" };
        PopupManager.I.Push(PopupID.BigMsgBox, detail, hidePrev: false);
    }

    static string Describe(CheatData row)
    {
        var lines = new List<string> { $"{row}", $"(ex. {string.Join(' ', [row.ID, .. row.paramExamples])})", "", row.description, "" };
        foreach (var (name, meaning) in row.paramNames.Zip(row.paramDescriptions)) if (meaning != "") lines.Add($"{name} : {meaning}");
        if (row.paramNames.Contains("item")) lines.Add($"<color=green>{string.Join(", ", Enum.GetNames<TimeBasedItemType>().Skip(1))}</color>");
        return string.Join('\n', lines);
    }
}
