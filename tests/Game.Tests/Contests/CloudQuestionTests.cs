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
}
