using Fernwick;

namespace Game.Tests;

/// Whatever the cloud does, nobody waits in vain.
public class CloudQuestionTests
{
    static readonly FetchData patient = new(120, 1), hasty = new(0.05f, 0.01f);

    static Task<string> Never(ICloud cloud, CancellationToken stop) => new TaskCompletionSource<string>().Task;

    [Fact]
    public void A_question_that_is_replaced_or_takes_too_long_fails_once()
    {
        using var player = new Contestant(new(2027, 3, 2, 9, 0, 0, DateTimeKind.Utc), 5, 10, new(1));
        var (question, answers) = (new CloudQuestion(), new List<string>());
        question.Ask(patient, Never, answer => answers.Add($"first {answer}"));
        question.Ask(hasty, Never, answer => answers.Add($"second {answer}"));
        player.Until(() => answers.Count == 2);
        question.Ask(patient, static (_, _) => Task.FromResult("yes"), answer => answers.Add($"third {answer}"));
        Assert.Equal(2, answers.Count);
        player.Until(() => answers.Count == 3);
        Assert.Equal(["first ", "second ", "third yes"], answers);
    }

    [Fact]
    public void What_fails_is_asked_again_as_often_as_allowed()
    {
        using var player = new Contestant(new(2027, 3, 2, 9, 0, 0, DateTimeKind.Utc), 5, 10, new(1));
        var (tries, answer) = (0, "");
        new CloudQuestion().Ask<string>(patient with { Tries = 3, DelayAfterFailure = 0 }, (_, _) => ++tries > 0
            ? throw new IOException("offline") : Task.FromResult(""), got => answer = got ?? "none");
        player.Until(() => answer != "");
        Assert.Equal((3, "none"), (tries, answer));
    }

    /// A clock that was set back makes no standings fresh.
    [Fact]
    public void Old_standings_are_asked_for_again_after_the_clock_went_back()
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
        Global.ContestManager.ForestLeague.Fetch(patient with { LifeTimeInSeconds = 300 }, _ => isDone = true);
        Assert.False(isDone);
        player.Until(() => isDone);
        Assert.Equal(player.Now.Ticks, Global.Notes!.forestLeagueLastServerSyncTicks);
    }
}
