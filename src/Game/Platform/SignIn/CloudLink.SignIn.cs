using static Fernwick.SavedGames;

namespace Fernwick;

/// Results of a sign-in. `Refused`: by the provider or by the server. `OtherAccount`: the game still belongs to another account, whose pass the
/// server doesn't accept.
public enum SignInResult { OutOfReach = 0, Done = 1, Refused = 2, OtherAccount = 3 }

/// Signs in to the server: each computer by itself, and the player with an account, which brings the same record to all their computers.
public sealed partial class CloudLink
{
    List<AccountProvider> _providers = [];

    /// Names of the providers that open the account. First comes the one with which the player has signed in here.
    public List<string> SignedInWith => PlatformData.Load().signedInWith;
    public bool IsLoggedInBy(string provider) => SignedInWith.Contains(provider);

    void NoteProviders(List<string> providers, string? used)
    {
        List<string> next = [.. providers.OrderBy(provider => provider != used)];
        if (!next.SequenceEqual(SignedInWith)) PlatformData.Change(data => data.signedInWith = next);
    }

    /// The provider with which the account began, if the server offers it: that one can remove all others from the account. The ID of an account ends
    /// with the name of this provider, `_`, and letters without `_`.
    AccountProvider? FirstProvider =>
        OwnNotes.account.Split(':')[^1] is var id && id.LastIndexOf('_') is > 0 and var end ? FindProvider(id[..end]) : null;

    /// Name of a provider with which the player can sign in to the account again. If the server refuses the pass, the provider that was used here may
    /// have been removed.
    public string WayBack => (_isPassRefused ? FirstProvider?.Name : null) ?? SignedInWith.Find(provider => FindProvider(provider) is not null)
        ?? SignedInWith.FirstOrDefault() ?? "";

    /// Names of the providers that the server offers now, and of those that open the account.
    public List<string> Providers => [.. _providers.Select(static provider => provider.Name).Union(SignedInWith).Order(StringComparer.Ordinal)];

    /// Returns null if the server doesn't offer this provider.
    public AccountProvider? FindProvider(string name) => _providers.Find(provider => provider.Name == name);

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
        yield return Wait.For(CloudAnswers.AskUntilAnswered("GetProviders", stop => cloud.GetProviders(stop), providers => _providers = providers));
    }

    /// Saves the computer's network address for the logs, unless an address is saved already.
    static void NoteAddress(string address)
    {
        if (address == "" || Global.Notes is not { userDeviceIP: "" }) return;
        Global.ChangeNotes(notes => notes.userDeviceIP = address);
        Log.Info("Cloud", $"your ip:{address}, countryCode:{Global.Notes.countryCode}");
    }

    // ---- signing in

    /// The provider with which a signed-in player signs in once more to add another one; null if nobody is signed in. Otherwise, whoever has got hold
    /// of a pass could add their own sign-in, and stay in the account.
    public AccountProvider? KnownProvider => IsSignedIn && !_isPassRefused ? _providers.Find(provider => IsLoggedInBy(provider.Name)) : null;

    /// Opens the provider's page in the browser, after that of `KnownProvider`. After a success the caller must restart the game.
    public void TryLogin(string provider, CancellationToken stop, Action<SignInResult> callback)
    {
        var (known, added) = (KnownProvider, FindProvider(provider)!);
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

    /// False if the account's own server no longer offers any provider that leads to it: whoever signs out can't sign in there again.
    bool CanReturn => !Servers.IsAccountFromHere || _providers.Count == 0 || _providers.Exists(provider => IsLoggedInBy(provider.Name));

    /// The game that goes on here after a sign-out; null if that is the present one.
    public PlayerRecord? GameBefore => CanReturn && PlatformData.Load().userBeforeSignIn is not "" and var before
        ? RecordOf(before) ?? new() : null;

    /// The provider that proves who the player is when `provider` is removed from the account; null if signing out of it leaves the account on this
    /// computer only. That is so for the provider with which the player has signed in here, and for the one with which the account began.
    public string? ProverBeside(string provider) => !_isPassRefused && IsLoggedInBy(provider) && SignedInWith[0] != provider
        && FirstProvider is { } first && first.Name != provider ? first.Name : null;

    /// Signs out of one provider on all computers: after the page of `ProverBeside` in the browser, it is removed from the account.
    public void TryLogout(string provider, CancellationToken stop, Action<SignInResult> callback)
    {
        var prover = FirstProvider!;
        _owner.StartRoutine(AwaitProofs([prover], stop, callback, proofs =>
        {
            var present = new PresentAccount(cloud.AccountPass, prover.Name, proofs[0]);
            cloud.SignIn(provider, "", present).HandleTask("TryLogout", (isDone, answer) =>
            {
                // The former pass may have come from the removed provider, and no longer counts.
                if (answer is not null && cloud.AccountPass == present.Pass)
                {
                    PlatformData.Change(data => data.accountPass = Cipher.Encrypt(answer.Pass));
                    NoteProviders(answer.State.Providers!, prover.Name);
                    SetPass(answer.Pass);
                    AskServer();
                }
                callback(answer is not null ? SignInResult.Done : isDone ? SignInResult.Refused : SignInResult.OutOfReach);
            });
        }));
    }
}
