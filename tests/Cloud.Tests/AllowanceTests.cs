using System.Net;
using Fernwick.CloudServer;

namespace Fernwick;

public sealed class AllowanceTests
{
    /// <summary>Otherwise, refused requests could use up the shares of others, or fill the memory with new names.</summary>
    [Fact]
    public void A_refused_request_uses_up_nothing()
    {
        var allowance = new Allowance(TimeSpan.FromMinutes(10));
        Assert.True(allowance.Take(6, ("first pass", 10), ("address", 10)));
        Assert.False(allowance.Take(6, ("second pass", 10), ("address", 10)));
        Assert.True(allowance.Take(10, ("second pass", 10)));
    }

    [Theory]
    [InlineData("192.0.2.7", "::ffff:192.0.2.7", "address network")]
    [InlineData("192.0.2.7", "192.0.2.8", "network")]
    [InlineData("192.0.2.7", "192.0.3.7", "")]
    [InlineData("2001:db8:1:1::7", "2001:db8:1:1::8", "address network")]
    [InlineData("2001:db8:1:1::7", "2001:db8:1:2::7", "network")]
    [InlineData("2001:db8:1::7", "2001:db8:2::7", "")]
    public void Senders_share_what_one_person_can_have(string one, string other, string shared)
    {
        var (first, second) = (new Sender(IPAddress.Parse(one)), new Sender(IPAddress.Parse(other)));
        Assert.Equal(shared, first.Address == second.Address ? "address network" : first.Network == second.Network ? "network" : "");
    }
}
