namespace Fernwick;

/// <summary>A bubble with a text, beside what the text is about. The next touch closes it.</summary>
public class UIMsgModeless : ATip
{
    public sealed class Param
    {
        public string Contents = "";

        /// <summary>Exact width of the text; the bubble fits the text if this is not above 0.</summary>
        public float textWidth = -1;

        /// <summary>Shown beside the text, if the bubble has a place for it.</summary>
        public Picture? Icon;
        public Action? onCloseAction;

        /// <summary>True if the player has not asked for the bubble.</summary>
        public bool ComesByItself;
    }

    const float SmallestWidth = 240, GapBesideIcon = 14;

    /// <summary>Greatest width of the text.</summary>
    float _largestWidth = 620;

    Text _contentsText = null!;
    Image? _icon = null;

    public override PopupID PopupID => PopupID.MsgModeless;
    public override bool ComesByItself => GetParam() is Param { ComesByItself: true };

    protected override void OnUISetInfo()
    {
        var param = (Param)GetParam()!;
        _contentsText.Value = param.Contents;
        var size = _contentsText.Measure(param.textWidth > 0 ? param.textWidth : _largestWidth);
        size.X = param.textWidth > 0 ? param.textWidth : Math.Clamp(size.X, SmallestWidth, _largestWidth);
        SetSize(_icon is null ? size : MakeRoomFor(_icon, param.Icon, size));
    }

    /// <summary>Returns the size of text and picture. The text begins beside the picture, or in its place if there is none.</summary>
    Vector2 MakeRoomFor(Image icon, Picture? picture, Vector2 size)
    {
        var (place, words) = (icon.Node.Rect!, _contentsText.Node.Rect!);
        (icon.Picture, icon.Node.Active) = (picture, picture is not null);
        var room = picture is null ? Vector2.Zero : place.Size + new Vector2(GapBesideIcon, 0);
        words.OffsetMin = words.OffsetMin with { X = place.OffsetMin.X + room.X };
        return new(size.X + room.X, Math.Max(size.Y, room.Y));
    }

    protected override void OnUIPush()
    {
        if (LeavesOnceRead) StartRoutine(ProcessRead());
    }

    protected virtual bool LeavesOnceRead => ComesByItself;

    IEnumerator<Wait> ProcessRead()
    {
        yield return Wait.Seconds(Reading.SecondsFor(((Param)GetParam()!).Contents));
        Pop();
    }

    protected override void OnUIPop() => ((Param)GetParam()!).onCloseAction?.Invoke();

    /// <summary>Shows a bubble over a board that the player wants to see: it goes by itself once it is read.</summary>
    public static void Tell(string contents, Node pivot, DirectionFlag direction, string callID, Picture? icon = null) =>
        PopupManager.I.PushModeless(PopupID.MsgModeless, new Param { Contents = contents, Icon = icon, ComesByItself = true }, pivot, direction,
            callID);

    /// <summary>Shows a bubble. Returns false if the current touch has just closed the same bubble.</summary>
    public static bool Show(string contents, Node pivot, DirectionFlag direction, string callID, PopupID popupID = PopupID.MsgModeless,
        Action? onClose = null, Picture? icon = null) =>
        PopupManager.I.PushModeless(popupID, new Param { Contents = contents, Icon = icon, onCloseAction = onClose }, pivot, direction, callID,
            ModelessAutoPopType.PopMe);

    public static bool ShowUnlockedLevel(string nameID, int level, Node pivot, string callID,
        DirectionFlag direction = DirectionFlag.Top) =>
        Show(StringDataManager.I.GetString("common.unlocks_named", StringDataManager.I.GetString(nameID), level), pivot, direction, callID,
            PopupID.UnlockLevelTooltip);
}
