using Fernwick.CloudServer;

namespace Fernwick;

public sealed class AllowanceTests
{
    /// Otherwise, refused requests could use up the shares of others, or fill the memory with new names.
    [Fact]
    public void A_refused_request_uses_up_nothing()
    {
        var allowance = new Allowance(TimeSpan.FromMinutes(10));
        Assert.True(allowance.Take(6, ("first pass", 10), ("address", 10)));
        Assert.False(allowance.Take(6, ("second pass", 10), ("address", 10)));
        Assert.True(allowance.Take(10, ("second pass", 10)));
    }
}
