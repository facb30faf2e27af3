namespace Engine;

public enum TextAlign { Left, Center, Right }

public enum VerticalAlign { Top, Middle, Bottom }

/// <summary>Ways to show a text that is too long for its room even at its smallest size.</summary>
public enum TextOverflow
{
    /// <summary>The whole text is shown, beyond its room.</summary>
    Show,

    /// <summary>The text is cut, and ends with "…".</summary>
    Ellipsis,

    /// <summary>Lines without room are left out.</summary>
    Cut,
}

/// <summary>Settings for the way in which a text fills its room.
/// If `IsEven` is set, a text of few lines is broken into lines of about the same length.</summary>
readonly record struct TextFormat(float Size, float MinSize, float LineHeight, bool Wraps, TextAlign Align, VerticalAlign VerticalAlign,
    TextOverflow Overflow, bool IsEven = false);
