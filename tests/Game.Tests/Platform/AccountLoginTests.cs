using System.Diagnostics;
using System.Net.Sockets;
using System.Text;
using Fernwick;

namespace Game.Tests;

public sealed class AccountLoginTests
{
    /// <summary>The browser may also have opened and closed other connections before.</summary>
    [Fact]
    public async Task A_sign_in_succeeds_even_if_the_browser_is_closed_at_once()
    {
        using var provider = new SignInProvider();
        using var stop = new CancellationTokenSource(TimeSpan.FromSeconds(30));
        var visit = Task.CompletedTask;
        var proof = AccountLogin.SignIn(new("Beech", provider.Address, SignInProvider.Client), "computer", "server",
            page => visit = Visit(page), stop.Token);
        Assert.NotNull(await proof);
        await visit;
    }

    /// <summary>The provider of a stranger's server leads the browser to the player's own one, and would use the code itself.</summary>
    [Theory]
    [InlineData("http://accounts.example")]
    [InlineData("")]
    public async Task A_sign_in_code_from_another_provider_is_not_used(string issuer)
    {
        using var provider = new SignInProvider { Issuer = issuer };
        using var stop = new CancellationTokenSource(TimeSpan.FromSeconds(30));
        var visit = Task.CompletedTask;
        Assert.Null(await AccountLogin.SignIn(new("Beech", provider.Address, SignInProvider.Client), "computer", "server",
            page => visit = Visit(page), stop.Token));
        await visit;
    }

    /// <summary>On Linux, all users can read the address with which a browser is started. Only root can try what others could do with it.</summary>
    [Fact]
    public async Task No_other_user_of_the_computer_can_sign_in_for_the_player()
    {
        if (!OperatingSystem.IsLinux() || !Environment.IsPrivilegedProcess) return;
        using var provider = new SignInProvider();
        using var stop = new CancellationTokenSource(TimeSpan.FromSeconds(3));
        await Assert.ThrowsAnyAsync<OperationCanceledException>(() => AccountLogin.SignIn(new("Beech", provider.Address, SignInProvider.Client),
            "computer", "server", static page => Process.Start("setpriv", ["--reuid=65534", "--clear-groups", "curl", "-sL", page]), stop.Token));
    }

    static async Task Visit(string page)
    {
        using var browser = new HttpClient(new HttpClientHandler { AllowAutoRedirect = false }) { DefaultRequestHeaders = { { "Name", "ann" } } };
        using var start = await browser.GetAsync(page);
        using var response = await browser.GetAsync(start.Headers.Location);
        var way = response.Headers.Location!;
        for (var i = 0; i < 20; i++) await Knock(way, "/favicon.ico");
        await Knock(way, way.PathAndQuery);
    }

    /// <summary>Sends a request and closes the connection before an answer can come.</summary>
    static async Task Knock(Uri way, string path)
    {
        using var browser = new TcpClient(way.Host, way.Port) { LingerState = new(true, 0) };
        await browser.GetStream().WriteAsync(Encoding.ASCII.GetBytes($"GET {path} HTTP/1.1\r\nHost: {way.Authority}\r\n\r\n"));
    }
}
