namespace Fernwick;

/// <summary>Decides which combination several power-ups make. Their types from the strongest to the weakest are `Color`, `Area` and `Line`.</summary>
public sealed partial class PowerUps
{
    /// <summary>Returns the combination that the power-ups make together.
    /// If one of them is a combination already, returns that combination.</summary>
    PowerUpType GetCombinationOf(List<ABE_PowerUp> powerUps, PowerUpType touched)
    {
        var (lines, areas, colors) = (0, 0, 0);
        foreach (var powerUp in powerUps)
        {
            if (powerUp.PowerUpType > PowerUpType.Combination) return powerUp.PowerUpType;
            if (powerUp.PowerUpType == PowerUpType.Line) lines++;
            else if (powerUp.PowerUpType == PowerUpType.Area) areas++;
            else colors++;
        }
        return Manager.StartInfo.combination2 ? GetPowerUpCombiType(lines, areas, colors) : GetPowerUpCombiType(touched, lines, areas, colors);
    }

    /// <summary>Returns the combination of the two strongest power-ups, whichever was tapped. Used in levels with
    /// `InGameStartInfo.combination2`.</summary>
    public static PowerUpType GetPowerUpCombiType(int lineCount, int areaCount, int colorCount) => (colorCount, areaCount, lineCount) switch
    {
        (>= 2, _, _) => PowerUpType.Color_Color,
        (1, >= 1, _) => PowerUpType.Color_Area,
        (1, _, >= 1) => PowerUpType.Color_Line,
        (0, >= 2, _) => PowerUpType.Area_Area,
        (0, 1, >= 1) => PowerUpType.Area_Line,
        (0, 0, >= 2) => PowerUpType.Line_Line,
        _ => PowerUpType.None,
    };

    /// <summary>Returns the combination of the tapped power-up and the strongest of the others: a tapped firecracker and two star bombs become
    /// `Area_Line`. Two colour power-ups always combine, even if another one was tapped.</summary>
    public static PowerUpType GetPowerUpCombiType(PowerUpType touched, int lineCount, int areaCount, int colorCount)
    {
        if (colorCount > 1) return PowerUpType.Color_Color;
        if (touched == PowerUpType.Line) lineCount--;
        else if (touched == PowerUpType.Area) areaCount--;
        else colorCount--;
        var other = colorCount > 0 ? PowerUpType.Color : areaCount > 0 ? PowerUpType.Area : lineCount > 0 ? PowerUpType.Line : PowerUpType.None;
        return other > touched ? GetPowerUpCombiType(other, touched) : GetPowerUpCombiType(touched, other);
    }

    /// <summary>Returns the combination of two power-ups. The stronger one must come first.</summary>
    public static PowerUpType GetPowerUpCombiType(PowerUpType stronger, PowerUpType weaker)
    {
        switch (stronger, weaker)
        {
            case (PowerUpType.Color, PowerUpType.Line): return PowerUpType.Color_Line;
            case (PowerUpType.Color, PowerUpType.Area): return PowerUpType.Color_Area;
            case (PowerUpType.Color, PowerUpType.Color): return PowerUpType.Color_Color;
            case (PowerUpType.Area, PowerUpType.Line): return PowerUpType.Area_Line;
            case (PowerUpType.Area, PowerUpType.Area): return PowerUpType.Area_Area;
            case (PowerUpType.Line, PowerUpType.Line): return PowerUpType.Line_Line;
        }
        Log.Error("Board", $"Invalid PowerUpCombi Types. Type1 : {stronger}, Type2 : {weaker}");
        return PowerUpType.None;
    }

    static int GetCombinationID(PowerUpType type, List<ABE_PowerUp> powerUps)
    {
        var color = powerUps.Find(static powerUp => powerUp.PowerUpType == PowerUpType.Color)?.GetPieceColorType() ?? powerUps[0].GetPieceColorType();
        return type switch
        {
            PowerUpType.Line_Line => ElementIDs.PowerUpLineLine,
            PowerUpType.Area_Line => ElementIDs.PowerUpAreaLine,
            PowerUpType.Area_Area => ElementIDs.PowerUpAreaArea,
            PowerUpType.Color_Line => ElementIDs.GetPowerUpID_Color_Line(color),
            PowerUpType.Color_Area => ElementIDs.GetPowerUpID_Color_Area(color),
            PowerUpType.Color_Color => ElementIDs.PowerUpColorColor,
            _ => 0,
        };
    }
}
