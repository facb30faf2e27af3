namespace Fernwick;

/// <summary>Rules of one stage of a base element.</summary>
public sealed class BaseElementStageData : AElementStageData
{
    public int generatorBlockerScore;
    public int generatorBlockerScoreWeight = 10;

    public bool falling = true;

    /// <summary>True if the element leaves the board at the lower end of its column.</summary>
    public bool sink;
    public bool readyToDie;

    /// <summary>Colour of the matches that hit the element, and of the element itself.</summary>
    public PieceColorType matchHitColorType;

    // Power-ups that hit the element. Colour power-ups always hit it, alone or combined with a line or area power-up.
    public bool hitByPowerUp_Line = true;
    public bool hitByPowerUp_Area = true;
    public bool hitByPowerUp_Line_Line = true;
    public bool hitByPowerUp_Area_Line = true;
    public bool hitByPowerUp_Area_Area = true;
    public bool hitByPowerUp_Color_Color = true;

    // The element that is created when this stage is lost, and its place.
    public ElementGenerateType elementGenerateType;
    public int generateByHitStage_ID;
    public int generateByHitStage_Stage = 1;
    public float generateByHitStage_Delay;
    public int generateByHitStage_Distance = 1;
    public string generateByHitStage_ThrownActionName = "";
    public List<Coord> generateByHitStage_OffsetList = [];

    /// <summary>True if a hit at this stage removes all lower stages, too.</summary>
    public bool dieByHitStage;

    /// <summary>Kind of jump that the element makes after a move in which it did not fall.</summary>
    public JumpType jumpTypeForNonFalling;

    public bool IsAnyPowerUpHit() =>
        hitByPowerUp_Line || hitByPowerUp_Area || hitByPowerUp_Line_Line || hitByPowerUp_Area_Line || hitByPowerUp_Area_Area
            || hitByPowerUp_Color_Color;

    public bool IsHitBy(PowerUpType powerUpType) => powerUpType switch
    {
        PowerUpType.Line => hitByPowerUp_Line,
        PowerUpType.Area => hitByPowerUp_Area,
        PowerUpType.Line_Line => hitByPowerUp_Line_Line,
        PowerUpType.Area_Line => hitByPowerUp_Area_Line,
        PowerUpType.Area_Area => hitByPowerUp_Area_Area,
        PowerUpType.Color_Color => hitByPowerUp_Color_Color,
        _ => true,
    };

    public BaseElementStageData Clone() => (BaseElementStageData)MemberwiseClone();
}

/// <summary>An element or goal that a dying element may turn into.</summary>
public sealed class BaseElementGenerateData
{
    public int ID;
    public int stage = 1;

    /// <summary>Weight of this choice, compared with the weights of the others.</summary>
    public int chance = 10;
    public ElementRandomGenerateType generateType = ElementRandomGenerateType.Real;
}
