namespace Fernwick;

/// Says something beside what it is about. The next touch closes it.
public class UIMsgModeless : ATip
{
    public sealed class Param
    {
        public string Contents = "";
        public Action? onCloseAction;
    }

    const float SmallestWidth = 240, LargestWidth = 620;

    Text _contentsText = null!;

    public override PopupID PopupID => PopupID.MsgModeless;

    protected override void OnUISetInfo()
    {
        _contentsText.Value = ((Param)GetParam()!).Contents;
        var size = _contentsText.Measure(LargestWidth);
        SetSize(new(Math.Clamp(size.X, SmallestWidth, LargestWidth), size.Y));
    }

    protected override void OnUIPop() => ((Param)GetParam()!).onCloseAction?.Invoke();

    /// False when this very touch has just closed it.
    public static bool Show(string contents, Node pivot, DirectionFlag direction, string callID, PopupID popupID = PopupID.MsgModeless,
        Action? onClose = null) =>
        PopupManager.I.PushModeless(popupID, new Param { Contents = contents, onCloseAction = onClose }, pivot, direction, callID,
            ModelessAutoPopType.PopMe);

    public static bool ShowUnlockedLevel(string nameID, int level, Node pivot, string callID,
        DirectionFlag direction = DirectionFlag.Top) =>
        Show(StringDataManager.I.GetString("common.unlocks_named", StringDataManager.I.GetString(nameID), level), pivot, direction, callID,
            PopupID.UnlockLevelTooltip);
}
