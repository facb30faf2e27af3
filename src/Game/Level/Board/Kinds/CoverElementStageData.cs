namespace Fernwick;

/// <summary>Rules of one stage of a cover.</summary>
public sealed class CoverElementStageData : AElementStageData
{
    /// <summary>True if nothing can fall into the cell or out of it.</summary>
    public bool beHold = true;

    // Permissions for the base element below the cover.
    public bool beTouch;
    public bool beMatchCan;
    public bool beCombiCan;
    public bool beMatchHitCan;
    public CoverBaseElementViewType coverBaseElementViewType;

    /// <summary>Colour of the matches that hit the cover; `None` for any colour.</summary>
    public PieceColorType hitColorType;

    // Kinds of elements that hit the cover when they die below it.
    public bool hitByBEHit_Piece = true;
    public bool hitByBEHit_PowerUp = true;
    public bool hitByBEHit_Others = true;

    // Targets of each power-up: the base element, the cover, or both.
    public PowerUpHitType powerUpHitType_Line, powerUpHitType_Area, powerUpHitType_Color, powerUpHitType_Line_Line, powerUpHitType_Area_Line,
        powerUpHitType_Area_Area, powerUpHitType_Color_Line, powerUpHitType_Color_Area, powerUpHitType_Color_Color;

    /// <summary>Sets the same value for all power-ups.</summary>
    public PowerUpHitType powerUpHitType
    {
        init => powerUpHitType_Line = powerUpHitType_Area = powerUpHitType_Color = powerUpHitType_Line_Line = powerUpHitType_Area_Line =
            powerUpHitType_Area_Area = powerUpHitType_Color_Line = powerUpHitType_Color_Area = powerUpHitType_Color_Color = value;
    }

    public PowerUpHitType GetPowerUpHitType(PowerUpType powerUpType) => powerUpType switch
    {
        PowerUpType.Line => powerUpHitType_Line,
        PowerUpType.Area => powerUpHitType_Area,
        PowerUpType.Color => powerUpHitType_Color,
        PowerUpType.Line_Line => powerUpHitType_Line_Line,
        PowerUpType.Area_Line => powerUpHitType_Area_Line,
        PowerUpType.Area_Area => powerUpHitType_Area_Area,
        PowerUpType.Color_Line => powerUpHitType_Color_Line,
        PowerUpType.Color_Area => powerUpHitType_Color_Area,
        PowerUpType.Color_Color => powerUpHitType_Color_Color,
        _ => PowerUpHitType.None,
    };

    public CoverElementStageData Clone() => (CoverElementStageData)MemberwiseClone();

    public static bool IsPowerUpHit_Base(PowerUpHitType type) => type is PowerUpHitType.Base or PowerUpHitType.Both;
    public static bool IsPowerUpHit_Cover(PowerUpHitType type) => type is PowerUpHitType.Cover or PowerUpHitType.Both;

    /// <summary>Returns true if any power-up reaches the base element below.</summary>
    public bool IsBEAnyPowerUpHit() => Any(IsPowerUpHit_Base);

    /// <summary>Returns true if any power-up hits the cover.</summary>
    public bool IsAnyPowerUpHit() => Any(IsPowerUpHit_Cover);

    bool Any(Func<PowerUpHitType, bool> test) =>
        test(powerUpHitType_Line) || test(powerUpHitType_Area) || test(powerUpHitType_Color)
        || test(powerUpHitType_Line_Line) || test(powerUpHitType_Area_Line) || test(powerUpHitType_Area_Area)
        || test(powerUpHitType_Color_Line) || test(powerUpHitType_Color_Area) || test(powerUpHitType_Color_Color);
}
