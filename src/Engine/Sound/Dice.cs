namespace Engine;

/// Chance that falls the same way every time: a number from -1 to 1 for each seed.
static class Dice
{
    public static double Roll(int seed)
    {
        var bits = (uint)seed * 2654435761;
        for (var i = 0; i < 2; i++) bits = (bits ^ bits >> 15) * 2654435769;
        return (bits ^ bits >> 16) / 2147483648.0 - 1;
    }
}
