namespace Fernwick;

/// <summary>Power-ups that lie on the board when a level starts or is continued.</summary>
public sealed class PrePlayBoosterInfo
{
    public PrePlayBoosterType boosterType;
    public int count;

    public PrePlayBoosterInfo Clone() => (PrePlayBoosterInfo)MemberwiseClone();
}
