using System.Diagnostics;
using System.Net;
using System.Text;
using Fernwick;

namespace Game.Tests;

public sealed class LogFolderTests : IDisposable
{
    readonly string _folder = Directory.CreateTempSubdirectory("logs").FullName;

    public void Dispose() => Patience.Delete(_folder);

    /// <summary>Anybody can send files to a server. Its operator reads them with this program.</summary>
    [PythonFact]
    public void Playlogs_py_reads_the_logs_of_the_game_and_names_files_that_are_no_logs()
    {
        var logs = new LogFolder(_folder);
        using var level = Json.WriteJson(new PlayData
        {
            log_timestamp = "12:00", log_eventName = "LevelPlay", levelPlay = new() { fileLevelID = 7, tryCount = 2, tryResult = "Clear", scoreClear = 30 },
        });
        using var events = Json.WriteJson(new Analytics.EventPage
        {
            events = [new() { log_timestamp = "11:00", eventName = "login", paramList = ["method:\e[2J\nAcorn"] }],
        });
        logs.Write("levelplay_20270105140000_1", level.Written);
        logs.Write("events_20270105140000_2", events.Written);
        logs.Write("list_20270105140000_3", "[1]"u8);
        File.WriteAllText(Path.Combine(_folder, "text.gz"), "no gzip");

        var (output, errors) = Playlogs(_folder);
        Assert.Equal("""
            11:00 here login method:?[2J?Acorn
            12:00 here level 7, try 2: Clear after 0 moves and 0 s, 30 % of the moves left

            """, output);
        Assert.Equal(["list_20270105140000_3.gz", "text.gz"],
            errors.TrimEnd().Split('\n').Select(static line => Path.GetFileName(line.Split(' ')[0])).Order());
    }

    [PythonFact]
    public void Playlogs_py_shows_each_player_whatever_others_have_sent()
    {
        var (player, flood) = (new LogFolder(Path.Combine(_folder, "player")), new LogFolder(Path.Combine(_folder, "flood")));
        player.Write("errors_1", """{"log_timestamp":"2027-01-05 14:00:00 UTC","category":"Shop","message":"closed"}"""u8);
        var events = string.Join(',', Enumerable.Repeat("""{"log_timestamp":"9","eventName":"","paramList":[]}""", 20_000));
        for (var i = 0; i < 6; i++) flood.Write($"events_{i}", Encoding.UTF8.GetBytes($$"""{"events":[{{events}}]}"""));
        Assert.Contains("2027-01-05 14:00:00 UTC here Shop: closed\n", Playlogs(_folder).Output);

        flood.Write("deep", Encoding.UTF8.GetBytes($"{new string('[', 300)}{new string(']', 300)}"));
        Assert.Equal("", Playlogs(Path.Combine(_folder, "flood", "deep.gz")).Output);
    }

    static (string Output, string Errors) Playlogs(string place)
    {
        using var reader = Process.Start(new ProcessStartInfo("python3", [SavedNames.SourceOf("../../../tools/playlogs.py"), place])
        {
            RedirectStandardOutput = true, RedirectStandardError = true,
        })!;
        var errors = reader.StandardError.ReadToEndAsync();
        return (reader.StandardOutput.ReadToEnd(), errors.Result);
    }

    /// <summary>A log is incomplete if the disk was full or the game was killed, for example.</summary>
    [Fact]
    public void Logs_that_were_not_completely_written_are_deleted()
    {
        var logs = new LogFolder(_folder);
        var place = Directory.CreateDirectory(Path.Combine(_folder, "first.gz"));
        Assert.ThrowsAny<SystemException>(() => logs.Write("first", "{}"u8));
        place.Delete();
        var (half, writing) = (Path.Combine(_folder, "second.new"), Path.Combine(_folder, "third.new"));
        File.WriteAllText(half, "x");
        File.SetLastWriteTimeUtc(half, DateTime.UtcNow.AddHours(-2));
        File.WriteAllText(writing, "x");
        logs.RestoreTempFiles();
        Assert.Equal([writing], Directory.GetFiles(_folder));
    }

    [Fact]
    public async Task A_refused_log_can_be_sent_again_and_files_of_others_are_left_alone()
    {
        var logs = new LogFolder(_folder);
        logs.Write("mine_20270105_140000_1", """{"remotePath":"Log/log/mine"}"""u8);
        logs.Write("other_20270105_140000_2", """{"remotePath":"elsewhere"}"""u8);
        Assert.Equal(0, await logs.SendAll(static (_, _, _) => throw new HttpRequestException("", null, HttpStatusCode.BadRequest), 10, default));
        // A refused log takes no room from new ones.
        Assert.Equal(1, logs.Count());
        Assert.Equal(1, await logs.SendAll(static (_, _, _) => Task.CompletedTask, 10, default));
        Assert.Equal("other_20270105_140000_2.gz", Path.GetFileName(Assert.Single(Directory.GetFiles(_folder))));
    }

    [Fact]
    public async Task A_log_that_cannot_be_opened_does_not_hold_back_the_others()
    {
        if (OperatingSystem.IsWindows()) return;    // On Windows, only administrators may make links.
        var logs = new LogFolder(_folder);
        File.CreateSymbolicLink(Path.Combine(_folder, "lost_20270105_140000_1.gz"), Path.Combine(_folder, "nowhere"));
        logs.Write("mine_20270105_140000_2", """{"remotePath":"Log/log/mine"}"""u8);
        Assert.Null(LogFolder.ReadRemotePath(logs.FindNext("lost")!));
        Assert.EndsWith("mine_20270105_140000_2.gz", logs.FindNext("lost"));
        Assert.Equal(1, await logs.SendAll(static (_, _, _) => Task.CompletedTask, 10, default));
    }

    [Fact]
    public void A_log_can_be_turned_into_an_analytics_event()
    {
        var log = new PlayData
        {
            playerType = "User", user_info = new() { firstOpen = "today", ltv_revenue = "4.50" }, levelPlay = new() { scoreFail = -1 },
        };
        var parameters = log.ToAnalyticsParameters();
        Assert.Equal(2 * (7 + 2 + 49), parameters.Length);
        Assert.Equal(["playerType", "User"], parameters[..2]);
        Assert.Equal("-1", parameters[Array.IndexOf(parameters, "scoreFail") + 1]);
        Assert.Equal("PlayData", $"{new PlayData()}");
    }
}

sealed class PythonFactAttribute : FactAttribute
{
    public PythonFactAttribute()
    {
        if (!File.Exists("/usr/bin/python3")) Skip = "Python is missing on this machine.";
    }
}
