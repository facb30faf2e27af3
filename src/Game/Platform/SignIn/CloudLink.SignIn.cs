using static Fernwick.SavedGames;

namespace Fernwick;

/// Results of a sign-in. `Refused`: by the provider or by the server. `OtherAccount`: the game still belongs to another account, whose pass the
/// server doesn't accept.
public enum SignInResult { OutOfReach = 0, Done = 1, Refused = 2, OtherAccount = 3 }

/// Signs in to the server: each computer by itself, and the player with an account, which brings the same record to all their computers.
public sealed partial class CloudLink
{
    /// The provider whose sign-in has just succeeded: the lobby says so.
    public string LastSignIn { get; set; } = "";

    /// Provider of an account that was deleted on another computer, until the lobby says so.
    public string LastDeletion { get; set; } = "";

    IEnumerator<Wait> ProcessSignIn()
    {
        yield return Wait.For(CloudAnswers.AskUntilAnswered("SignIn", async stop =>
        {
            await cloud.SignIn(stop);
            return cloud.Address;
        }, NoteAddress));
        if (cloud is RemoteCloud server) yield return Wait.For(CloudAnswers.AskUntilAnswered("FindServer", server.FindServer, name =>
        {
            Servers.Note(name);
            HasNews |= Servers.FormerAddress != "";
        }));
        yield return Wait.For(Providers.Fetch());
    }

    /// Saves the computer's network address for the logs, unless an address is saved already.
    static void NoteAddress(string address)
    {
        if (address == "" || Global.Notes is not { userDeviceIP: "" }) return;
        Global.ChangeNotes(notes => notes.userDeviceIP = address);
        Log.Info("Cloud", $"your ip:{address}, countryCode:{Global.Notes.countryCode}");
    }

    // ---- signing in

    /// Opens the provider's page in the browser, after that of `AccountProviders.Known`. After a success the caller must restart the game.
    public void TryLogin(string provider, CancellationToken stop, Action<SignInResult> callback)
    {
        var (known, added) = (Providers.Known, Providers.Find(provider)!);
        _owner.StartRoutine(AwaitProofs(known is null ? [added] : [known, added], stop, callback,
            proofs => SignIn(provider, proofs[^1], callback, stop, known is null ? null : new(cloud.AccountPass, known.Name, proofs[0]))));
    }

    IEnumerator<Wait> AwaitProofs(AccountProvider[] providers, CancellationToken stop, Action<SignInResult> callback, Action<List<string>> goOn)
    {
        const double Patience = 3;
        var proofs = new Answer<List<string>?>(Prove(providers, MakeOpener(), stop), "SignIn");
        while (!proofs.HasCome) yield return Wait.NextFrame;
        // First the server must know of earlier sign-outs and deletions.
        if (HasDebts) AskServer();
        for (var end = World.Current.Clock.RealNow + Patience; HasDebts && World.Current.Clock.RealNow < end;) yield return Wait.NextFrame;
        if (!proofs.IsSuccess || HasDebts || stop.IsCancellationRequested) callback(SignInResult.OutOfReach);
        else if (proofs.Value is not { } given) callback(SignInResult.Refused);
        else goOn(given);
    }

    /// Returns null if one of the providers refuses.
    async Task<List<string>?> Prove(AccountProvider[] providers, Action<string> openPage, CancellationToken stop)
    {
        // Once a server has moved, this computer has no pass until the next request.
        if (cloud.User == "") await cloud.SignIn(stop);
        List<string> proofs = [];
        foreach (var provider in providers)
        {
            if (await AccountLogin.SignIn(provider, cloud.User, Servers.PresentAddress, openPage, stop) is not { } proof) return null;
            proofs.Add(proof);
        }
        return proofs;
    }

    /// Browsers are started from the game's thread.
    static Action<string> MakeOpener()
    {
        var world = World.Current;
        return page => world.Post(() => world.App.OpenAddress(page));
    }

    /// Signs in with the provider's proof. `present`: the account to which another provider is added. If `stop` comes before the answer, nothing
    /// changes.
    public void SignIn(string provider, string proof, Action<SignInResult> callback, CancellationToken stop = default, PresentAccount? present = null)
    {
        if (HasDebts) return;
        var question = _signingIn = new();
        cloud.SignIn(provider, proof, present).HandleTask("SignIn", (isDone, answer) =>
        {
            if (_signingIn != question) return;
            _signingIn = null;
            // While this computer has a pass, even a refused one, only the same account can sign in.
            var isIn = isDone && answer is not null && (!IsSignedIn || Servers.IsSame(answer.Account, OwnNotes.account));
            if (stop.IsCancellationRequested)
            {
                // The player has cancelled, so the new pass is given back.
                if (isIn && present is null) PlatformData.Change(data => data.debts.Add(new() { pass = Cipher.Encrypt(answer!.Pass) }));
                callback(SignInResult.OutOfReach);
                return;
            }
            if (isIn)
            {
                Analytics.I?.LogSignIn(provider, isFirst: answer!.State.Record is null);
                Enter(answer!, present?.Provider ?? provider);
                LastSignIn = provider;
            }
            callback(isIn ? SignInResult.Done : !isDone ? SignInResult.OutOfReach
                : answer is null ? SignInResult.Refused : SignInResult.OtherAccount);
        });
    }

    // ---- signing out

    /// The game that goes on here after a sign-out; null if that is the present one.
    public PlayerRecord? GameBefore => Providers.CanReturn && PlatformData.Load().userBeforeSignIn is not "" and var before
        ? RecordOf(before) ?? new() : null;

    /// Signs out of one provider on all computers: after the page of `AccountProviders.ProverBeside` in the browser, it is removed from the account.
    public void TryLogout(string provider, CancellationToken stop, Action<SignInResult> callback)
    {
        var prover = Providers.First!;
        _owner.StartRoutine(AwaitProofs([prover], stop, callback, proofs =>
        {
            var present = new PresentAccount(cloud.AccountPass, prover.Name, proofs[0]);
            cloud.SignIn(provider, "", present).HandleTask("TryLogout", (isDone, answer) =>
            {
                // The former pass may have come from the removed provider, and no longer counts.
                if (answer is not null && cloud.AccountPass == present.Pass)
                {
                    PlatformData.Change(data => data.accountPass = Cipher.Encrypt(answer.Pass));
                    Providers.Note(answer.State.Providers!, prover.Name);
                    SetPass(answer.Pass);
                    AskServer();
                }
                callback(answer is not null ? SignInResult.Done : isDone ? SignInResult.Refused : SignInResult.OutOfReach);
            });
        }));
    }
}
