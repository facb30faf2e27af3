using System.Collections.Concurrent;
using Fernwick;

namespace Game.Tests;

/// <summary>Random stories of players with several computers. Plays 200, or 10,000 with the environment variable FERNWICK_MALICE=50.</summary>
public sealed class StoryTests
{
    [Fact]
    public void No_promise_is_broken_whatever_happens_between_several_computers()
    {
        var broken = new ConcurrentDictionary<int, string>();
        Malice.Many(200, seed =>
        {
            if (Tell(seed) is { } promise) broken[seed] = promise;
        });
        if (broken.IsEmpty) return;
        var told = broken.Keys.Order().Take(20).Select(seed => (Seed: seed, Lines: new List<string>())).ToArray();
        foreach (var (seed, lines) in told) Tell(seed, lines);
        var shortest = told.MinBy(static story => story.Lines.Count);
        Assert.Fail($"{broken.Count} stories: {string.Join(' ', broken.Values.CountBy(static promise => promise))}\n"
            + $"The shortest of them ({shortest.Seed}): {broken[shortest.Seed]}\n{string.Join('\n', shortest.Lines)}");
    }

    static string? Tell(int seed, List<string>? told = null)
    {
        try
        {
            new Story(seed, told).Play();
            return null;
        }
        catch (Exception e)
        {
            return e is BrokenPromise ? e.Message : $"{e}";
        }
    }
}
