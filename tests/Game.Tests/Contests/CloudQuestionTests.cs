using System.Collections.Concurrent;
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using System.Reflection;
using Fernwick;

namespace Game.Tests;

public class CloudQuestionTests
{
    static readonly FetchData _patient = new(120, 1), _hasty = new(0.05f, 0.01f);

    static Task<string> Never(ICloud cloud, CancellationToken stop) => new TaskCompletionSource<string>().Task;

    [Fact]
    public void A_replaced_or_slow_question_fails_once()
    {
        using var player = new Contestant(new(2027, 3, 2, 9, 0, 0, DateTimeKind.Utc), 5, 10, new(1));
        var (question, answers) = (new CloudQuestion(), new List<string>());
        question.Ask(_patient, Never, answer => answers.Add($"first {answer}"));
        question.Ask(_hasty, Never, answer => answers.Add($"second {answer}"));
        player.Until(() => answers.Count == 2);
        question.Ask(_patient, static (_, _) => Task.FromResult("yes"), answer => answers.Add($"third {answer}"));
        Assert.Equal(2, answers.Count);
        player.Until(() => answers.Count == 3);
        Assert.Equal(["first ", "second ", "third yes"], answers);
    }

    [Fact]
    public void A_failed_question_is_asked_again_until_the_tries_are_used_up()
    {
        using var player = new Contestant(new(2027, 3, 2, 9, 0, 0, DateTimeKind.Utc), 5, 10, new(1));
        var (tries, answer) = (0, "");
        new CloudQuestion().Ask<string>(_patient with { Tries = 3, DelayAfterFailure = 0 }, (_, _) => ++tries > 0
            ? throw new IOException("offline") : Task.FromResult(""), got => answer = got ?? "none");
        player.Until(() => answer != "");
        Assert.Equal((3, "none"), (tries, answer));
    }

    [Fact]
    public void Standings_are_asked_for_again_after_the_clock_was_set_back()
    {
        using var player = new Contestant(new(2027, 3, 2, 9, 0, 0, DateTimeKind.Utc), 5, 10, new(1));
        Assert.True(player.Prepare(Global.ContestManager.ForestLeague));
        player.Ask(ProtocolID.ForestLeagueProgressSequence, new Protocol_ForestLeagueProgressSequence.RequestParam
        {
            nextSeq = ForestLeagueSequence.IsPlaying, leagueStart = player.Now.AddDays(-2), leagueEnd = player.Now.AddDays(2),
        });
        Assert.True(player.Fetch(Global.ContestManager.ForestLeague));
        player.Now = player.Now.AddDays(-1);
        var isDone = false;
        Global.ContestManager.ForestLeague.Fetch(_patient with { LifeTimeInSeconds = 300 }, _ => isDone = true);
        Assert.False(isDone);
        player.Until(() => isDone);
        Assert.Equal(player.Now.Ticks, Global.Notes!.forestLeagueLastServerSyncTicks);
    }

    [Fact]
    public void Standings_arrive_although_the_cloud_fails_at_first()
    {
        using var player = new Contestant(new(2027, 3, 2, 9, 0, 0, DateTimeKind.Utc), 5, 10, new(1));
        player.EnterLeague();
        var cloud = DispatchProxy.Create<ICloud, RestlessCloud>();
        ((RestlessCloud)cloud).Cloud = CloudLink.I.Cloud;
        new CloudLink(cloud).Initialize(ProtocolManager.I);
        player.Until(static () => ContestManager.IsConnected);
        bool? isDone = null;
        Global.ContestManager.ForestLeague.Fetch(_patient with { Tries = 3, DelayAfterFailure = 0 }, isKnown => isDone = isKnown);
        player.Until(() => isDone is not null);
        Assert.True(isDone);
    }

    /// <summary>A cloud that doesn't answer the first question for standings.</summary>
    public class RestlessCloud : DispatchProxy
    {
        bool _hasFailed;

        public ICloud Cloud { get; set; } = null!;

        protected override object? Invoke(MethodInfo? method, object?[]? arguments)
        {
            if (method!.Name != nameof(ICloud.ReadStandings) || _hasFailed) return method.Invoke(Cloud, arguments);
            _hasFailed = true;
            // A failure that comes later goes on in another thread than the game's.
            return FailLater();
        }

        static async Task<List<Fields>> FailLater()
        {
            await Task.Delay(20);
            throw new IOException("offline");
        }
    }

    /// <summary>If two documents were sent at a time, the older one could arrive last, and rivals would see fewer levels.</summary>
    [Fact]
    public void A_document_is_only_sent_after_the_answer_to_the_last_one()
    {
        using var player = new Contestant(new(2027, 3, 2, 9, 0, 0, DateTimeKind.Utc), 5, 10, new(1)) { NeverLoses = true };
        using var server = new HttpListener();
        var address = $"http://127.0.0.1:{FreePort.Find()}/";
        server.Prefixes.Add(address);
        server.Start();
        using var cloud = new RemoteCloud(new(address), "a.eyJzdWIiOiJtZSJ9.c", static _ => { });
        _ = new CloudLink(cloud);
        var sent = new ConcurrentQueue<HttpListenerContext>();
        _ = Listen();

        Global.ContestManager.UploadMultiPlayDoc();
        player.Until(() => sent.Count == 1);
        player.WinLevels(1);
        Global.ContestManager.UploadMultiPlayDoc();
        Assert.False(SpinWait.SpinUntil(() => sent.Count > 1, 300));
        var level = LevelIn(sent.First());
        sent.First().Response.Close();
        player.Until(() => sent.Count == 2);
        Assert.Equal(level + 1, LevelIn(sent.Last()));
        sent.Last().Response.Close();

        async Task Listen()
        {
            while (server.IsListening)
            {
                var asked = await server.GetContextAsync();
                if (asked.Request.RawUrl!.Contains("/league/")) sent.Enqueue(asked);
                else asked.Response.Close();
            }
        }

        static long LevelIn(HttpListenerContext asked)
        {
            using var body = new StreamReader(asked.Request.InputStream);
            return (long)CloudJson.ReadFields(body.ReadToEnd())[PlayerFields.Level]!;
        }
    }

    /// <summary>The player stays at the fair. Contests show a mark while the cloud is away.</summary>
    [Fact]
    public void After_a_failed_question_the_game_notices_that_the_cloud_is_back()
    {
        using var player = new Contestant(new(2027, 3, 2, 9, 0, 0, DateTimeKind.Utc), 5, 10, new(1));
        var (isBack, isDone) = (false, false);
        MainThreadHelper.I.Ping = _ => isBack ? Task.CompletedTask : Task.FromException(new IOException("offline"));
        new CloudQuestion().Ask<string>(_patient with { Tries = 1 }, static (_, _) => throw new IOException("offline"), _ => isDone = true);
        player.Until(() => isDone);
        Assert.True(ContestManager.IsOffline);
        isBack = true;
        player.Until(static () => !ContestManager.IsOffline);
    }

    /// <summary>The game asks for the time after each return from a minimised window, for example.
    /// While a server is silent, the pauses between questions grow.</summary>
    [Fact]
    public void Questions_to_a_silent_server_do_not_pile_up()
    {
        using var world = new RuleWorld().WithPlayer(null);
        using var server = new TcpListener(IPAddress.Loopback, 0);
        server.Start();
        const string Pass = "a.eyJzdWIiOiJtZSJ9.c";
        using var cloud = new RemoteCloud(new($"http://{server.LocalEndpoint}"), Pass, static _ => { });
        new CloudLink(cloud).Initialize(ProtocolManager.I);
        var (lines, questions) = (new List<Socket>(), new HashSet<Socket>());
        for (var minute = World.Current.Clock.RealNow + 60; World.Current.Clock.RealNow < minute;)
        {
            CloudLink.I.Time.Ask();
            var next = World.Current.Clock.RealNow + 5;
            world.Until(() =>
            {
                if (server.Pending()) lines.Add(server.AcceptSocket());
                return World.Current.Clock.RealNow > next;
            });
        }
        // Two questions may stay open: one for the time, and one for the sign-in. All others have ended long before the server's time to answer is
        // over.
        for (var since = Stopwatch.GetTimestamp(); CountOpen() > 2; Thread.Sleep(1))
            Assert.True(Stopwatch.GetElapsedTime(since) < TimeSpan.FromSeconds(10), $"{CountOpen()} questions are open.");
        lines.ForEach(static line => line.Dispose());

        // Returns the number of connections with an open question. A connection that never sent a question is only kept for later use.
        int CountOpen()
        {
            while (server.Pending()) lines.Add(server.AcceptSocket());
            foreach (var line in lines.Where(static line => line.Available > 0))
            {
                line.Receive(new byte[line.Available]);
                questions.Add(line);
            }
            return questions.Count(static line => !line.Poll(0, SelectMode.SelectRead));
        }
    }
}
