using System.Net.Sockets;
using System.Text;
using Fernwick;

namespace Game.Tests;

public sealed class AccountLoginTests
{
    /// Also when somebody else has knocked before and gone.
    [Fact]
    public async Task Whoever_closes_the_browser_at_once_has_signed_in_all_the_same()
    {
        using var provider = new SignInProvider();
        using var stop = new CancellationTokenSource(TimeSpan.FromSeconds(30));
        var visit = Task.CompletedTask;
        var proof = AccountLogin.SignIn(new("Beech", provider.Address, SignInProvider.Client), "computer", page => visit = Visit(page), stop.Token);
        Assert.NotNull(await proof);
        await visit;
    }

    static async Task Visit(string page)
    {
        using var browser = new HttpClient(new HttpClientHandler { AllowAutoRedirect = false });
        using var response = await browser.GetAsync($"{page}&name=ann");
        var way = response.Headers.Location!;
        for (var i = 0; i < 20; i++) await Knock(way, "/favicon.ico");
        await Knock(way, way.PathAndQuery);
    }

    /// Gone before there can be an answer.
    static async Task Knock(Uri way, string path)
    {
        using var browser = new TcpClient(way.Host, way.Port) { LingerState = new(true, 0) };
        await browser.GetStream().WriteAsync(Encoding.ASCII.GetBytes($"GET {path} HTTP/1.1\r\nHost: {way.Authority}\r\n\r\n"));
    }
}
