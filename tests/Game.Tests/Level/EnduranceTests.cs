using Fernwick;

namespace Game.Tests;

public class EnduranceTests
{
    [Theory]
    [InlineData(HeadlessGame.RandomPlayer, true, 200)]
    [InlineData(HeadlessGame.ThinkingPlayer, true, 5)]
    [InlineData(HeadlessGame.RandomPlayer, false, 20)]
    [InlineData(HeadlessGame.RandomPlayer, true, 50, true)]
    public void Any_level_is_played_by_the_rules_to_its_end(string player, bool isFast, int usual, bool hasAnyRecords = false)
    {
        var levels = Malice.Times(usual);
        var faults = new List<string>();
        var next = -1;
        Parallel.For(0, Environment.ProcessorCount, _ =>
        {
            var endurance = new Endurance(player, isFast, hasAnyRecords);
            for (var seed = Interlocked.Increment(ref next); seed < levels; seed = Interlocked.Increment(ref next))
                if (endurance.Play((ulong)seed) is { } fault) lock (faults) faults.Add(fault);
        });
        Assert.True(faults.Count == 0, $"{faults.Count} of {levels} levels.\n{string.Join("\n", faults.Take(3))}");
    }
}
