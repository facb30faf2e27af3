namespace Fernwick;

/// <summary>Sides of something on the screen.</summary>
[Flags]
public enum DirectionFlag
{
    None = 0, Left = 1, Right = 2, Bottom = 4, Top = 8, NoDiagonal = 15,
    LeftBottom = 16, LeftTop = 32, RightTop = 64, RightBottom = 128, OnlyDiagonal = 240, All = 255,
}

public static class UIManagerCommon
{
    /// <summary>A touch on a modeless popup closes it, unless it hits a node with this tag.</summary>
    public const string TagModeless = "Modeless";

    static readonly DirectionFlag[] _directions =
    [
        DirectionFlag.Left, DirectionFlag.Right, DirectionFlag.Bottom, DirectionFlag.Top,
        DirectionFlag.LeftBottom, DirectionFlag.LeftTop, DirectionFlag.RightTop, DirectionFlag.RightBottom,
    ];

    /// <summary>Returns degrees, counter-clockwise from the right.</summary>
    public static float DirectionTypeToAngle(DirectionFlag direction) => direction switch
    {
        DirectionFlag.RightTop => 45,
        DirectionFlag.Top => 90,
        DirectionFlag.LeftTop => 135,
        DirectionFlag.Left => 180,
        DirectionFlag.LeftBottom => 225,
        DirectionFlag.Bottom => 270,
        DirectionFlag.RightBottom => 315,
        _ => 0,
    };

    public static List<DirectionFlag> DirectionMaskToDirectionList(DirectionFlag mask) => [.. _directions.Where(d => (mask & d) != 0)];
}
