namespace Fernwick;

/// A tip beside something on the screen. Above and below it has a tail that points there. The next touch closes it.
public class UIMsgModeless : APopup
{
    public class Param
    {
        public string Contents = "";
        public Action? onCloseAction;
    }

    const float SmallestWidth = 240, LargestWidth = 620;

    /// What the bubble is larger than its text, and how far its tail stays away from the corners.
    static readonly Vector2 margin = new(88, 78);

    Text _contentsText = null!;
    Node _body = null!, _tipTop = null!, _tipBottom = null!;

    public override PopupID PopupID => PopupID.MsgModeless;

    protected override void OnUISetInfo()
    {
        var size = ShowContents();
        _body.Rect!.Size = RectTransform.Size = new Vector2(Math.Clamp(size.X, SmallestWidth, LargestWidth), size.Y) + margin;
    }

    /// Answers how much room it needs.
    protected virtual Vector2 ShowContents()
    {
        _contentsText.Value = ((Param)GetParam()!).Contents;
        return _contentsText.Measure(LargestWidth);
    }

    protected override void OnUIEnable()
    {
        var place = PopupData as ModelessPopupData;
        _tipTop.Active = place?.AppliedDirectionFlag is DirectionFlag.Bottom or DirectionFlag.LeftBottom or DirectionFlag.RightBottom;
        _tipBottom.Active = place?.AppliedDirectionFlag is DirectionFlag.Top or DirectionFlag.LeftTop or DirectionFlag.RightTop;
        if (place is null) return;
        var reach = RectTransform.Size.X / 2 - margin.X;
        var x = Math.Clamp(_body.ToLocal(place.PivotPos).X, -reach, reach);
        foreach (var tip in (ReadOnlySpan<Node>)[_tipTop, _tipBottom]) tip.Position = tip.Position with { X = x };
    }

    protected override void OnUIPop() => ((Param)GetParam()!).onCloseAction?.Invoke();

    /// False when this very touch has just closed it.
    public static bool Show(string contents, Node pivot, DirectionFlag direction, string callID, PopupID popupID = PopupID.MsgModeless, Action? onClose = null) =>
        PopupManager.I.PushModeless(popupID, new Param { Contents = contents, onCloseAction = onClose }, pivot, direction, callID, ModelessAutoPopType.PopMe);

    public static bool ShowUnlockedLevel(string nameID, int level, Node pivot, string callID) =>
        Show(StringDataManager.I.GetString("common.unlocks_named", StringDataManager.I.GetString(nameID), level), pivot, DirectionFlag.Top, callID, PopupID.UnlockLevelTooltip);
}
