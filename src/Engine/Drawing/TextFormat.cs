namespace Engine;

public enum TextAlign { Left, Center, Right }

public enum VerticalAlign { Top, Middle, Bottom }

/// What becomes of a text that is too long for its room even at its smallest size.
public enum TextOverflow
{
    /// It is shown whole, beyond its room.
    Show,

    /// Its end gives way to "…".
    Ellipsis,

    /// Lines that have no room are left out.
    Cut,
}

/// How a text fills its room. The few lines of an even text are of about one length.
readonly record struct TextFormat(float Size, float MinSize, float LineHeight, bool Wraps, TextAlign Align, VerticalAlign VerticalAlign,
    TextOverflow Overflow, bool IsEven = false);
