namespace Fernwick;

public enum PopupType
{
    None = 0, Modal = 1,

    /// A popup beside something on the screen. Touches close it.
    Modeless = 2,

    /// A popup beside something on the screen, shown as long as the finger is held.
    Tooltip = 3,
}

/// Effects of a touch outside a modeless popup.
public enum ModelessAutoPopType
{
    None = 0, PopMe = 1,

    /// This popup stays open, and so do all below it.
    BreakPopAtMe = 2,
}

/// An entry in the popup stack of a page.
public class PopupData(PopupID popupID, PopupType popupType, object? param)
{
    public PopupID PopupID { get; } = popupID;
    public PopupType PopupType { get; } = popupType;
    public object? Param { get; } = param;

    /// True if the popup was opened by the game, not by a touch.
    public bool ComesByItself { get; init; }

    /// The instance that shows this entry; null after another entry has taken the instance, or when it was freed.
    public APopup? Popup { get; set; }

    /// Data that the screen stores here.
    public object? Data { get; set; }

    /// Position of the popup whenever it is visible.
    public Vector2 LocalPosition { get; set; }

    /// True while the popup above hides this one.
    public bool IsHidden { get; set; }

    /// The hold on the top dimmer that pauses while this popup is open.
    public HeldBy<string>.Interruption? Interrupted { get; set; }
    public string? PrevTopDimmerID => Interrupted?.Reason;
}

public sealed class ModelessPopupData(PopupID popupID, object? param, string? callID, ModelessAutoPopType modelessAutoPopType,
    PopupType popupType = PopupType.Modeless) : PopupData(popupID, popupType, param)
{
    /// ID that the caller has chosen, usually for the button that has opened the popup.
    public string? CallID { get; } = callID;
    public ModelessAutoPopType ModelessAutoPopType { get; } = modelessAutoPopType;

    /// Side of the pivot on which the popup is.
    public DirectionFlag AppliedDirectionFlag { get; private set; }

    /// World position of the pivot when the popup was opened.
    public Vector2 PivotPos { get; private set; }

    internal void SetPlace(DirectionFlag direction, Vector2 pivot) => (AppliedDirectionFlag, PivotPos) = (direction, pivot);
}
