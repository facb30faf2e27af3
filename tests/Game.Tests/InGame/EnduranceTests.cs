using Fernwick;

namespace Game.Tests.InGame;

public class EnduranceTests
{
    /// A few with every run of the tests; as many as you like with ENDURANCE_LEVELS=20000.
    static readonly int levels = int.TryParse(Environment.GetEnvironmentVariable("ENDURANCE_LEVELS"), out var count) ? count : 200;

    [Theory]
    [InlineData(HeadlessGame.RandomPlayer, 1)]
    [InlineData(HeadlessGame.ThinkingPlayer, 20)]
    public void Any_level_is_played_by_the_rules_to_its_end(string player, int rareness)
    {
        var faults = new List<string>();
        var next = -1;
        Parallel.For(0, Environment.ProcessorCount, _ =>
        {
            var endurance = new Endurance(player);
            for (var seed = Interlocked.Increment(ref next); seed < levels / rareness; seed = Interlocked.Increment(ref next))
                if (endurance.Play((ulong)seed) is { } fault) lock (faults) faults.Add(fault);
        });
        Assert.True(faults.Count == 0, $"{faults.Count} of {levels / rareness} levels.\n{string.Join("\n", faults.Take(3))}");
    }
}
