namespace Fernwick;

public enum PopupType
{
    None = 0, Modal = 1,

    /// Beside something on the screen, closed by touches.
    Modeless = 2,

    /// Beside something on the screen, while the finger is held.
    Tooltip = 3,
}

/// What a touch outside does to a modeless popup.
public enum ModelessAutoPopType
{
    None = 0, PopMe = 1,

    /// It stays, and so does everything below it.
    BreakPopAtMe = 2,
}

/// An entry in the popup stack of a page.
public class PopupData(PopupID popupID, PopupType popupType, object? param)
{
    public PopupID PopupID { get; } = popupID;
    public PopupType PopupType { get; } = popupType;
    public object? Param { get; } = param;

    /// Nobody has touched anything for it.
    public bool ComesByItself { get; init; }

    /// None after another entry took it over, or when it was freed.
    public APopup? Popup { get; set; }

    /// Whatever the screen keeps here.
    public object? Data { get; set; }

    /// Where it stands whenever it is shown.
    public Vector2 LocalPosition { get; set; }

    /// The popup above it keeps it out of sight.
    public bool IsHidden { get; set; }

    /// The hold on the top dimmer that this popup interrupts while it is open.
    public HeldBy<string>.Interruption? Interrupted { get; set; }
    public string? PrevTopDimmerID => Interrupted?.Reason;
}

public sealed class ModelessPopupData(PopupID popupID, object? param, string? callID, ModelessAutoPopType modelessAutoPopType,
    PopupType popupType = PopupType.Modeless) : PopupData(popupID, popupType, param)
{
    /// Chosen by the caller, mostly for the button that opened it.
    public string? CallID { get; } = callID;
    public ModelessAutoPopType ModelessAutoPopType { get; } = modelessAutoPopType;

    /// The side of the pivot on which it stands.
    public DirectionFlag AppliedDirectionFlag { get; private set; }

    /// Where the pivot was in the world when it opened.
    public Vector2 PivotPos { get; private set; }

    internal void SetPlace(DirectionFlag direction, Vector2 pivot) => (AppliedDirectionFlag, PivotPos) = (direction, pivot);
}
