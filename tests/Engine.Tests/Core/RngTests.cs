namespace Engine.Tests.Core;

public class RngTests
{
    [Fact]
    public void Random_numbers_repeat_from_their_state_and_stay_in_range()
    {
        var random = new Rng(7);
        var state = random.State;
        var first = Enumerable.Range(0, 1000).Select(_ => random.Range(-3, 4)).ToArray();
        random.State = state;
        Assert.Equal(first, Enumerable.Range(0, 1000).Select(_ => random.Range(-3, 4)));
        Assert.Equal([-3, -2, -1, 0, 1, 2, 3], first.Distinct().Order());
        Assert.Equal(5, random.Range(5, 5));
    }
}
