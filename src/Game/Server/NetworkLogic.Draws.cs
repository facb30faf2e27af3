namespace Fernwick;

public static partial class NetworkLogic
{
    /// An index, the more often the more it weighs; -1 where nothing weighs anything.
    public static int DrawByWeight(ReadOnlySpan<int> weights)
    {
        var total = 0;
        foreach (var weight in weights) total += weight;
        if (total <= 0) return Common.INVALID_INDEX;
        var drawn = World.Current.Random.Range(0, total);
        for (var i = 0; i < weights.Length; i++)
        {
            drawn -= weights[i];
            if (drawn < 0) return i;
        }
        return Common.INVALID_INDEX;
    }
}
