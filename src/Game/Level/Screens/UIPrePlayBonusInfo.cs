namespace Fernwick;

/// <summary>Explains the bonus of a hard level or of a streak, with the icons of everything that it multiplies now.</summary>
public sealed class UIPrePlayBonusInfo : ATip
{
    public sealed record Param(string Description, int LevelCategoryID, bool HasEnergy = false);

    const float Width = 640, Gap = 14, RowHeight = 100;
    const int MaxItemCountInRow = 6;

    Text _descText = null!;
    UIRewardRow _icons = null!;

    public override PopupID PopupID => PopupID.PrePlayBonusInfo;

    protected override void OnUISetInfo()
    {
        var param = (Param)GetParam()!;
        _descText.Value = param.Description;
        var text = _descText.Measure(Width);
        var icons = FindIcons(param);
        var rows = (icons.Count + MaxItemCountInRow - 1) / MaxItemCountInRow;
        _icons.Node.Rect!.Size = new(Width, rows * RowHeight);
        _icons.SetInfo([.. icons.Select(static icon => new RewardItem(icon, ""))]);
        _descText.Node.Rect!.Size = text with { X = Width };
        SetSize(new(Width, text.Y + (rows > 0 ? Gap + rows * RowHeight : 0)));
    }

    static List<Picture> FindIcons(Param param)
    {
        List<Picture> icons = [];
        if (Global.Player is not { } player) return icons;
        if (param.HasEnergy && player.IsOpenContents(ContentsOpenType.Energy)) icons.Add(Picture.Get("ui/energy"));
        foreach (var progress in Template.Get("UI/Common/LevelIcons").Model.FindAll<ALevelProgress>())
        {
            if (progress.Of(player, param.LevelCategoryID) is { IsDone: false } state && progress.IsMultiplied(state))
                icons.Add(progress.Icon);
        }
        return icons;
    }

    /// <summary>Returns false if the same touch has just closed the explanation.</summary>
    public static bool Show(Param param, Node pivot, DirectionFlag direction, string callID) =>
        PopupManager.I.PushModeless(PopupID.PrePlayBonusInfo, param, pivot, direction, callID, ModelessAutoPopType.PopMe);
}
