using static Fernwick.SavedGames;

namespace Fernwick;

/// <summary>Results of a sign-in. `Refused`: by the provider or by the server.
/// `OtherAccount`: the game still belongs to another account, whose pass the server doesn't accept.</summary>
public enum SignInResult { OutOfReach = 0, Done = 1, Refused = 2, OtherAccount = 3 }

/// <summary>The providers with which players sign in: those that the server offers, and those that open the account that is signed in here.</summary>
public sealed class AccountProviders(CloudLink link)
{
    List<AccountProvider> _offered = [];

    /// <summary>Asks the server which providers it offers.</summary>
    public IEnumerator<Wait> Fetch() =>
        CloudAnswers.AskUntilAnswered("GetProviders", stop => link.Cloud.GetProviders(stop), offered => _offered = offered);

    /// <summary>Names of the providers that the server offers now, and of those that open the account.</summary>
    public List<string> Names => [.. _offered.Select(static provider => provider.Name).Union(SignedInWith).Order(StringComparer.Ordinal)];

    /// <summary>Returns null if the server doesn't offer this provider.</summary>
    public AccountProvider? Find(string name) => _offered.Find(provider => provider.Name == name);

    // ---- the account

    /// <summary>Names of the providers that open the account. First comes the one with which the player has signed in here.</summary>
    public List<string> SignedInWith => PlatformData.Load().signedInWith;

    public void Note(List<string> providers, string? used)
    {
        List<string> next = [.. providers.OrderBy(provider => provider != used)];
        if (!next.SequenceEqual(SignedInWith)) PlatformData.Change(data => data.signedInWith = next);
    }

    /// <summary>Returns false for all providers while the server refuses the account's pass.</summary>
    public bool IsSignedInWith(string provider) => link is { IsSignedIn: true, IsPassRefused: false } && SignedInWith.Contains(provider);

    /// <summary>The provider with which a signed-in player signs in once more to add another one; null if nobody is signed in. Otherwise, whoever has
    /// got hold of a pass could add their own sign-in, and stay in the account.</summary>
    public AccountProvider? Known => _offered.Find(provider => IsSignedInWith(provider.Name));

    /// <summary>The provider with which the account began, if the server offers it: that one can remove all others from the account. The ID of an
    /// account ends with the name of this provider, `_`, and letters without `_`.</summary>
    public AccountProvider? First =>
        OwnNotes.account.Split(':')[^1] is var id && id.LastIndexOf('_') is > 0 and var end ? Find(id[..end]) : null;

    /// <summary>The provider that proves who the player is when `provider` is removed from the account; null if signing out of it leaves the account
    /// on this computer only. That is so for the provider with which the player has signed in here,
    /// and for the one with which the account began.</summary>
    public string? ProverBeside(string provider) =>
        IsSignedInWith(provider) && SignedInWith[0] != provider && First?.Name is var first && first != provider ? first : null;

    /// <summary>False if the account's own server no longer offers any provider that leads to it:
    /// whoever signs out can't sign in there again.</summary>
    public bool CanReturn =>
        !link.Servers.IsAccountFromHere || _offered.Count == 0 || _offered.Exists(provider => SignedInWith.Contains(provider.Name));

    /// <summary>Name of a provider with which the player can sign in to the account again.
    /// If the server refuses the pass, the provider that was used here may have been removed.</summary>
    public string WayBack => (link.IsPassRefused ? First?.Name : null) ?? SignedInWith.Find(provider => Find(provider) is not null)
        ?? SignedInWith.FirstOrDefault() ?? "";

    // ---- signing in and out

    object? _signingIn;

    /// <summary>Opens the provider's page in the browser, after that of `Known`. After a success the caller must restart the game.</summary>
    public void TryLogin(string provider, CancellationToken stop, Action<SignInResult> callback)
    {
        var (known, added) = (Known, Find(provider)!);
        ProtocolManager.I.StartRoutine(AwaitProofs(known is null ? [added] : [known, added], stop, callback,
            proofs => SignIn(provider, proofs[^1], callback, stop, known is null ? null : new(link.Cloud.AccountPass, known.Name, proofs[0]))));
    }

    IEnumerator<Wait> AwaitProofs(AccountProvider[] providers, CancellationToken stop, Action<SignInResult> callback, Action<List<string>> goOn)
    {
        const double Patience = 3;
        var world = World.Current;
        // Browsers are started from the game's thread.
        var proofs = new Answer<List<string>?>(Prove(providers, page => world.Post(() => world.App.OpenAddress(page)), stop), "SignIn");
        while (!proofs.HasCome) yield return Wait.NextFrame;
        // First the server must know of earlier sign-outs and deletions.
        if (link.HasDebts) link.AskServer();
        for (var end = world.Clock.RealNow + Patience; link.HasDebts && world.Clock.RealNow < end;) yield return Wait.NextFrame;
        if (!proofs.IsSuccess || link.HasDebts || stop.IsCancellationRequested) callback(SignInResult.OutOfReach);
        else if (proofs.Value is not { } given) callback(SignInResult.Refused);
        else goOn(given);
    }

    /// <summary>Returns null if one of the providers refuses.</summary>
    async Task<List<string>?> Prove(AccountProvider[] providers, Action<string> openPage, CancellationToken stop)
    {
        // Once a server has moved, this computer has no pass until the next request.
        if (link.Cloud.User == "") await link.Cloud.SignIn(stop);
        List<string> proofs = [];
        foreach (var provider in providers)
        {
            if (await AccountLogin.SignIn(provider, link.Cloud.User, link.Servers.PresentAddress, openPage, stop) is not { } proof) return null;
            proofs.Add(proof);
        }
        return proofs;
    }

    /// <summary>Signs in with the provider's proof. `present`: the account to which another provider is added.
    /// If `stop` comes before the answer, nothing changes.</summary>
    public void SignIn(string provider, string proof, Action<SignInResult> callback, CancellationToken stop = default, PresentAccount? present = null)
    {
        if (link.HasDebts) return;
        var question = _signingIn = new();
        link.Cloud.SignIn(provider, proof, present).HandleTask("SignIn", (isDone, answer) =>
        {
            if (_signingIn != question) return;
            _signingIn = null;
            // While this computer has a pass, even a refused one, only the same account can sign in.
            var isIn = isDone && answer is not null && (!link.IsSignedIn || link.Servers.IsSame(answer.Account, OwnNotes.account));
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
                link.Enter(answer!, present?.Provider ?? provider);
                link.LastSignIn = provider;
            }
            callback(isIn ? SignInResult.Done : !isDone ? SignInResult.OutOfReach
                : answer is null ? SignInResult.Refused : SignInResult.OtherAccount);
        });
    }

    /// <summary>Signs out of one provider on all computers: after the page of `ProverBeside` in the browser,
    /// it is removed from the account.</summary>
    public void TryLogout(string provider, CancellationToken stop, Action<SignInResult> callback)
    {
        var prover = First!;
        ProtocolManager.I.StartRoutine(AwaitProofs([prover], stop, callback, proofs =>
        {
            var present = new PresentAccount(link.Cloud.AccountPass, prover.Name, proofs[0]);
            link.Cloud.SignIn(provider, "", present).HandleTask("TryLogout", (isDone, answer) =>
            {
                // The former pass may have come from the removed provider, and no longer counts.
                if (answer is not null && link.Cloud.AccountPass == present.Pass)
                {
                    PlatformData.Change(data => data.accountPass = Cipher.Encrypt(answer.Pass));
                    Note(answer.State.Providers!, prover.Name);
                    link.SetPass(answer.Pass);
                    link.AskServer();
                }
                callback(answer is not null ? SignInResult.Done : isDone ? SignInResult.Refused : SignInResult.OutOfReach);
            });
        }));
    }
}
