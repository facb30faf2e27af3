namespace Fernwick;

/// Refused: by the provider, or by the server.
public enum SignInResult { OutOfReach = 0, Done = 1, Refused = 2 }

/// A computer is signed in by itself. With an account, the same record is there on any computer.
public sealed partial class CloudLink
{
    List<AccountProvider> _providers = [];

    /// The providers of the player's accounts.
    public List<string> SignedInWith => PlatformData.Load().signedInWith;
    public bool IsLoggedInBy(string provider) => SignedInWith.Contains(provider);

    /// Those that the server has now, and those that the player is signed in with.
    public List<string> Providers => [.. _providers.Select(static provider => provider.Name).Union(SignedInWith).Order(StringComparer.Ordinal)];

    /// Null where the server has no such provider.
    public AccountProvider? FindProvider(string name) => _providers.Find(provider => provider.Name == name);

    /// The provider whose sign-in has just succeeded: the lobby says so.
    public string LastSignIn { get; set; } = "";

    IEnumerator<Wait> ProcessSignIn()
    {
        yield return Wait.For(AskUntilAnswered("SignIn", async () =>
        {
            await cloud.SignIn();
            return cloud.Address;
        }, NoteAddress));
        yield return Wait.For(AskUntilAnswered("GetProviders", () => cloud.GetProviders(), providers => _providers = providers));
    }

    /// The first one stays, for the logs.
    static void NoteAddress(string address)
    {
        if (address == "" || Global.Notes is not { userDeviceIP: "" }) return;
        Global.ChangeNotes(notes => notes.userDeviceIP = address);
        Log.Info("Cloud", $"your ip:{address}, countryCode:{Global.Notes.countryCode}");
    }

    static IEnumerator<Wait> AskUntilAnswered<T>(string title, Func<Task<T>> ask, Action<T> callback)
    {
        for (var isDone = false; !isDone;)
        {
            ask().HandleTask(title, (isSuccess, answer) =>
            {
                isDone = isSuccess;
                if (isSuccess) callback(answer!);
            });
            yield return Wait.RealSeconds(SecondsBetweenTries);
        }
    }

    // ---- in

    /// Opens the provider's page. The game must begin anew after a success.
    public Routine TryLogin(string provider, CancellationToken stop, Action<SignInResult> callback) =>
        _owner.StartRoutine(ProcessLogin(provider, stop, callback));

    IEnumerator<Wait> ProcessLogin(string provider, CancellationToken stop, Action<SignInResult> callback)
    {
        var proof = new Answer<string?>(AccountLogin.SignIn(FindProvider(provider)!, cloud.User, MakeOpener(), stop), "SignIn");
        while (!proof.HasCome) yield return Wait.NextFrame;
        // What the server has yet to be told comes before anything new.
        if (HasDebts) Look();
        for (var end = World.Current.Clock.RealNow + SecondsBetweenTries; HasDebts && World.Current.Clock.RealNow < end;) yield return Wait.NextFrame;
        if (!proof.IsSuccess || HasDebts || stop.IsCancellationRequested) callback(SignInResult.OutOfReach);
        else if (proof.Value is not { } token) callback(SignInResult.Refused);
        else SignIn(provider, token, callback, stop);
    }

    /// Browsers are started from the game's thread.
    static Action<string> MakeOpener()
    {
        var world = World.Current;
        return page => world.Post(() => world.App.OpenAddress(page));
    }

    /// Whoever is signed in already adds another way to the same account. Stopped before the answer, all stays as it was.
    public void SignIn(string provider, string proof, Action<SignInResult> callback, CancellationToken stop = default)
    {
        if (HasDebts) return;
        var pass = _isPassRefused ? "" : _pass;
        var question = _signingIn = new();
        cloud.SignIn(provider, proof, pass).HandleTask("SignIn", (isDone, answer) =>
        {
            if (_signingIn != question) return;
            _signingIn = null;
            // A pass that is refused is followed only by one to the same account.
            var isIn = isDone && answer is not null && (_pass == "" || answer.Account == Own.account);
            if (stop.IsCancellationRequested)
            {
                // Nobody needs that pass any more.
                if (isIn && answer!.Pass != _pass) PlatformData.Change(data => data.debts.Add(new() { pass = Cipher.Encrypt(answer.Pass) }));
                callback(SignInResult.OutOfReach);
                return;
            }
            if (isIn)
            {
                LogSignIn(provider, isFirst: answer!.State.Record is null);
                Enter(answer, provider);
                LastSignIn = provider;
            }
            callback(isIn ? SignInResult.Done : isDone ? SignInResult.Refused : SignInResult.OutOfReach);
        });
    }

    // ---- out

    /// The one that goes on here after a sign-out; none if the present one does.
    public static PlayerRecord? GameBefore =>
        PlatformData.Load().userBeforeSignIn is not "" and var before ? RecordKeeper.I.LoadRecord(RecordKeeper.MakeKey(before)) ?? new() : null;

    /// Without the last provider the computer goes back to who played here before.
    public void TryLogout(string provider, Action<bool> callback)
    {
        if (SignedInWith.Count <= 1) SignOut(callback);
        else
        {
            PlatformData.Change(data => data.signedInWith.Remove(provider));
            callback(true);
        }
    }
}
