namespace Fernwick;

public enum PopupType
{
    None = 0, Modal = 1,

    /// <summary>A popup beside something on the screen. Touches close it.</summary>
    Modeless = 2,

    /// <summary>A popup beside something on the screen, shown as long as the finger is held.</summary>
    Tooltip = 3,
}

/// <summary>Effects of a touch outside a modeless popup.</summary>
public enum ModelessAutoPopType
{
    None = 0, PopMe = 1,

    /// <summary>This popup stays open, and so do all below it.</summary>
    BreakPopAtMe = 2,
}

/// <summary>An entry in the popup stack of a page.</summary>
public class PopupData(PopupID popupID, PopupType popupType, object? param)
{
    public PopupID PopupID { get; } = popupID;
    public PopupType PopupType { get; } = popupType;
    public object? Param { get; } = param;

    /// <summary>True if the popup was opened by the game, not by a touch.</summary>
    public bool ComesByItself { get; init; }

    /// <summary>The instance that shows this entry; null after another entry has taken the instance, or when it was freed.</summary>
    public APopup? Popup { get; set; }

    /// <summary>Data that the screen stores here.</summary>
    public object? Data { get; set; }

    /// <summary>Position of the popup whenever it is visible.</summary>
    public Vector2 LocalPosition { get; set; }

    /// <summary>True while the popup above hides this one.</summary>
    public bool IsHidden { get; set; }

    /// <summary>The hold on the top dimmer that pauses while this popup is open.</summary>
    public HeldBy<string>.Interruption? Interrupted { get; set; }
    public string? PrevTopDimmerID => Interrupted?.Reason;
}

public sealed class ModelessPopupData(PopupID popupID, object? param, string? callID, ModelessAutoPopType modelessAutoPopType,
    PopupType popupType = PopupType.Modeless) : PopupData(popupID, popupType, param)
{
    /// <summary>ID that the caller has chosen, usually for the button that has opened the popup.</summary>
    public string? CallID { get; } = callID;
    public ModelessAutoPopType ModelessAutoPopType { get; } = modelessAutoPopType;

    /// <summary>Side of the pivot on which the popup is.</summary>
    public DirectionFlag AppliedDirectionFlag { get; private set; }

    /// <summary>World position of the pivot when the popup was opened.</summary>
    public Vector2 PivotPos { get; private set; }

    internal void SetPlace(DirectionFlag direction, Vector2 pivot) => (AppliedDirectionFlag, PivotPos) = (direction, pivot);
}
