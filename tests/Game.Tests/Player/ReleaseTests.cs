using System.Diagnostics;

namespace Game.Tests;

public sealed class ReleaseTests
{
    /// <summary>Also makes the build that players get, because the build under test is one for developers.</summary>
    [Fact]
    public void A_build_for_players_refuses_what_only_developers_may_ask()
    {
        var project = Path.GetDirectoryName(Content.Folder)!;
        var build = Path.Combine(project, "artifacts/players");
        Run("build", Path.Combine(project, "tests/ProtocolPlayer"), "-p:ForPlayers=true", "--artifacts-path", build, "-c", "Debug",
            "-nodeReuse:false", "-m:2");
        var players = Path.Combine(build, "bin/ProtocolPlayer/debug");
        var (own, released) = (Ask(AppContext.BaseDirectory, "cheat"), Ask(players, "cheat"));
        Assert.NotEmpty(own);
        Assert.All(own, static answer => Assert.EndsWith(" Success", answer));
        Assert.Equal(own.Select(static answer => answer.Replace(" Success", " Fail")), released);
        // The build for players can't play by itself, and shows its title instead.
        Assert.Equal(["answer Empty"], Ask(AppContext.BaseDirectory, "unattended"));
        Assert.Equal(["answer Intro"], Ask(players, "unattended"));
    }

    static string[] Ask(string folder, string word)
    {
        var player = Directory.CreateTempSubdirectory("cheat").FullName;
        try
        {
            var told = Run(Path.Combine(folder, "ProtocolPlayer.dll"), player, "1", word);
            return [.. told.Split('\n').Where(static line => line.StartsWith("answer "))];
        }
        finally
        {
            Patience.Delete(player);
        }
    }

    static string Run(params string[] arguments)
    {
        using var program = Process.Start(new ProcessStartInfo("dotnet", arguments) { RedirectStandardOutput = true, RedirectStandardError = true })!;
        var complaints = program.StandardError.ReadToEndAsync();
        var output = program.StandardOutput.ReadToEnd();
        program.WaitForExit();
        Assert.True(program.ExitCode == 0, output + complaints.Result);
        return output;
    }
}
