namespace Engine.Tests.Core;

public class MemoryBudgetTests
{
    sealed class Thing(long secondsAgo) : IRemakable
    {
        public long Bytes => 100;
        public long LastUsed { get; } = -secondsAgo;
        public bool IsGone { get; private set; }
        public void Free() => IsGone = true;
    }

    /// <summary>Four things of 100 bytes each. One that is in use stays, whatever the budget.</summary>
    [Theory]
    [InlineData(400, "")]
    [InlineData(350, "90")]
    [InlineData(250, "90 60")]
    [InlineData(10, "90 60 30")]
    public void Beyond_the_budget_things_unused_for_longest_are_released_first(long most, string gone)
    {
        var budget = new MemoryBudget(lately: 1);
        var things = new[] { 30, 90, 0, 60 }.ToDictionary(static seconds => seconds, static seconds => new Thing(seconds));
        foreach (var thing in things.Values) budget.Add(thing);
        if (budget.IsOver(most, now: 0)) budget.Tidy(most, now: 0);
        Assert.Equal(gone, string.Join(" ", things.Where(static entry => entry.Value.IsGone).Select(static entry => entry.Key).OrderDescending()));
    }
}
