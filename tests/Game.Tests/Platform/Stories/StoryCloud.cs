using Fernwick;

namespace Game.Tests;

/// <summary>The connection of one run of the game to the server. Its questions wait in the story's network until they are delivered.</summary>
sealed class StoryCloud(Story story, StoryComputer computer) : ICloud
{
    public bool IsDead { get; private set; }

    public string User => computer.Name;
    public string Address => "";
    public string AccountPass { get; set; } = "";

    /// <summary>Called when the game is killed after its last save.</summary>
    public void Die()
    {
        IsDead = true;
        LocalSaveManager.I.SetLocked(true);
    }

    Task<T> Send<T>(Func<T> ask, string what, Action? check = null)
    {
        if (story.IsRough && story.Random.Next(30) == 0) Die();
        var message = new TaskCompletionSource<T>();
        if (IsDead) return message.Task;
        if (!computer.IsOnline) return Task.FromException<T>(new HttpRequestException("There is no network."));
        story.Tell($"{computer.Name} asks {what}");
        // A question that comes twice is answered twice.
        story.Network.Add(new(() =>
        {
            var answer = ask();
            story.Tell($"    answer to {computer.Name}: {Story.Describe(answer)}");
            return () =>
            {
                if (!IsDead && computer.IsOnline && computer.Runs(this)) computer.Do(() =>
                {
                    check?.Invoke();
                    message.TrySetResult(answer);
                });
            };
        }));
        return message.Task;
    }

    public Task<SignedIn?> SignIn(string provider, string proof, PresentAccount? present = null, CancellationToken stop = default) =>
        Send<SignedIn?>(() => story.Server.SignIn(proof), $"to sign in as {proof}");
    public Task<AccountState> Ask(AccountQuestion question, CancellationToken stop = default) =>
        Send(() => story.Server.Answer(question),
            $"{question.Deed} {question.Pass} {question.Life} {question.Stamp} {Story.Describe(question.Record)}",
            () => CheckDeletion(question));

    /// <summary>Checks that nobody signs in again before the server knows of a deletion: the progress made after the sign-in would be lost.</summary>
    static void CheckDeletion(AccountQuestion question)
    {
        if (question.Deed != AccountDeed.Delete || !CloudLink.I.IsSignedIn) return;
        var notes = RecordKeeper.I.NotesOn(NotesKeeper.I.GetNotes()!.ID);
        if ((notes.account, notes.life) == (question.Pass.Split('/')[0], question.Life))
            throw new BrokenPromise("A deletion takes what began after it.");
    }

    // ---- questions that stories don't ask

    public Task SignIn(CancellationToken stop = default) => Task.CompletedTask;
    public Task<List<AccountProvider>> GetProviders(CancellationToken stop = default) => Task.FromResult(new List<AccountProvider>());
    public Task<DateTime> GetTime(CancellationToken stop = default) => Task.FromResult(DateTime.UtcNow);
    public Task<List<Fields>> Read(string collection, IReadOnlyList<string> ids, CancellationToken stop = default) =>
        throw new NotSupportedException();
    public Task Write(string collection, string id, Fields fields, CancellationToken stop = default) => throw new NotSupportedException();
    public Task<List<Fields>> ReadStandings(IReadOnlyList<string> ids, DateTime until, CancellationToken stop = default) =>
        throw new NotSupportedException();
    public Task<List<Fields>> FindPlayers(PlayerSearch search, CancellationToken stop = default) => throw new NotSupportedException();
    public Task Send(string path, Stream file, CancellationToken stop = default) => throw new NotSupportedException();
    public Task DeleteEverything(CancellationToken stop = default) => throw new NotSupportedException();
}

/// <summary>A question on its way to the server, or an answer on its way back.</summary>
sealed record StoryMessage(Func<Action>? Question, Action? Answer = null);
