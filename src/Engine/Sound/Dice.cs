namespace Engine;

/// <summary>Gives numbers from -1 to 1 that look random, but are always the same for the same seed.</summary>
static class Dice
{
    public static double Roll(int seed)
    {
        var bits = (uint)seed * 2654435761;
        for (var i = 0; i < 2; i++) bits = (bits ^ bits >> 15) * 2654435769;
        return (bits ^ bits >> 16) / 2147483648.0 - 1;
    }
}
