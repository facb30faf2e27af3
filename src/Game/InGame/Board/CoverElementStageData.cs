namespace Fernwick;

/// The rules of one stage of a cover.
public sealed class CoverElementStageData
{
    public int blockerScore;

    /// For each count of a remote goal.
    public int parameterBlockerScore;

    // What it allows to the base element below it.
    public bool beTouch;
    public bool beHold = true;
    public bool beMatchCan;
    public bool beCombiCan;
    public bool beMatchHitCan;
    public CoverBaseElementViewType coverBaseElementViewType;

    /// Above 0 it spreads.
    public int spreadStage;
    public MatchHitType matchHitType;

    /// None: any colour.
    public PieceColorType hitColorType;

    // Who, dying below it, hits it too.
    public bool hitByBEHit_Piece = true;
    public bool hitByBEHit_PowerUp = true;
    public bool hitByBEHit_Others = true;

    // Whom each power-up hits: what lies below, the cover, or both.
    public PowerUpHitType powerUpHitType_Line, powerUpHitType_Area, powerUpHitType_Color, powerUpHitType_Line_Line, powerUpHitType_Area_Line,
        powerUpHitType_Area_Area, powerUpHitType_Color_Line, powerUpHitType_Color_Area, powerUpHitType_Color_Color;

    public int RemoteGoalCountMax { get; private set; }
    public int RemainRemoteGoalCount { get; private set; }
    public int RemoteGoalOrder { get; private set; }

    public void SetRemoteGoalCountMax(int count) => RemoteGoalCountMax = count;
    public void SetRemainRemoteGoalCount(int count) => RemainRemoteGoalCount = Math.Max(count, 0);
    public void SetRemoteGoalOrder(int order) => RemoteGoalOrder = order;

    public static bool IsPowerUpHit_Base(PowerUpHitType type) => type is PowerUpHitType.Base or PowerUpHitType.Both;
    public static bool IsPowerUpHit_Cover(PowerUpHitType type) => type is PowerUpHitType.Cover or PowerUpHitType.Both;

    /// Whether any power-up reaches what lies below.
    public bool IsBEAnyPowerUpHit() => Any(IsPowerUpHit_Base);

    /// Whether any power-up hits the cover.
    public bool IsAnyPowerUpHit() => Any(IsPowerUpHit_Cover);

    bool Any(Func<PowerUpHitType, bool> test) =>
        test(powerUpHitType_Line) || test(powerUpHitType_Area) || test(powerUpHitType_Color) || test(powerUpHitType_Line_Line) || test(powerUpHitType_Area_Line) ||
        test(powerUpHitType_Area_Area) || test(powerUpHitType_Color_Line) || test(powerUpHitType_Color_Area) || test(powerUpHitType_Color_Color);
}
