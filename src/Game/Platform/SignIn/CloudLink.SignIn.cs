namespace Fernwick;

/// A computer is signed in by itself. The player can add accounts, which lead to the same record from any computer.
public sealed partial class CloudLink
{
    List<AccountProvider> _providers = [];

    /// The providers of the player's accounts.
    public List<string> SignedInWith => PlatformData.Load().signedInWith;
    public bool IsLoggedInByThirdParty => SignedInWith.Count > 0;
    public bool IsLoggedInBy(string provider) => SignedInWith.Contains(provider);

    /// Those that the server has now, and those that the player is signed in with.
    public List<string> Providers => [.. _providers.Select(static provider => provider.Name).Union(SignedInWith).Order(StringComparer.Ordinal)];

    /// Null where the server has no such provider.
    public AccountProvider? FindProvider(string name) => _providers.Find(provider => provider.Name == name);

    /// The provider whose sign-in has just succeeded: the lobby says so.
    public string LastSignIn { get; set; } = "";

    // ---- the computer

    /// The server knows which accounts still count, and where others can be had.
    IEnumerator<Wait> ProcessSignIn()
    {
        yield return Wait.For(AskUntilAnswered("SignIn", () => cloud.SignIn(), ForgetAccountsBut));
        yield return Wait.For(AskUntilAnswered("GetProviders", () => cloud.GetProviders(), providers => _providers = providers));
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

    /// The player goes on with the record as it is, and can sign in anew.
    void ForgetAccountsBut(List<string> accounts)
    {
        foreach (var provider in SignedInWith) if (!accounts.Exists(IsOf(provider))) SetLoggedIn(provider, false);
        if (!IsLoggedInByThirdParty) StopListeningCloudData();
    }

    static void SetLoggedIn(string provider, bool isLoggedIn) => PlatformData.Change(data =>
    {
        data.signedInWith.Remove(provider);
        if (isLoggedIn) data.signedInWith.Add(provider);
    });

    // ---- an account

    /// Opens the provider's page, and finds out whose record goes on. The game must begin anew after a success.
    public Routine TryLogin(string provider, CancellationToken stop, Action<bool> callback) =>
        _owner.StartRoutine(ProcessLogin(provider, stop, callback));

    IEnumerator<Wait> ProcessLogin(string provider, CancellationToken stop, Action<bool> callback)
    {
        // What the present account is owed would be lost when another record takes over.
        if (_owed is not null) yield return Wait.For(Pay());
        var asked = new Answer<(List<string> Accounts, Dictionary<string, Fields> Records)>(
            SignInAndFind(FindProvider(provider)!, MakeOpener(), stop), "SignIn");
        while (!asked.HasCome) yield return Wait.NextFrame;
        if (!asked.IsSuccess || _owed is not null || LocalRecord is not { } local)
        {
            callback(false);
            yield break;
        }

        var (accounts, found) = asked.Value;
        var plan = AccountPlan.Make(local, [.. found.Select(static document => Read(document.Key, document.Value))], accounts.Find(IsOf(provider))!,
            IsLoggedInByThirdParty);
        var written = new Answer<string>(plan is null ? Task.FromCanceled<string>(new(true)) : Write(plan, local), "Database.SetAsync");
        while (!written.HasCome) yield return Wait.NextFrame;
        if (!written.IsSuccess)
        {
            cloud.SignOut(provider).HandleTask("SignOut", static _ => { });
            callback(false);
            yield break;
        }

        var request = new Protocol_SignIn.RequestParam { plan = plan!, documentID = written.Value! };
        yield return ProtocolManager.I.Ask<Protocol_SignIn.ResponseParam>(ProtocolID.SignIn, request, response =>
        {
            SwitchTo(response.nextUserID);
            // Accounts that don't lead to this record are no longer signed in.
            foreach (var each in Providers)
            {
                var isIn = accounts.Find(IsOf(each)) is { } account && plan!.SignIns.Contains(account);
                if (!isIn && IsLoggedInBy(each)) cloud.SignOut(each).HandleTask("SignOut", static _ => { });
                SetLoggedIn(each, isIn);
            }
            LastSignIn = provider;
            LogSignIn(provider, isFirst: plan!.DocumentID == "");
            callback(true);
        }, _ => callback(false));
    }

    static Predicate<string> IsOf(string provider) => account => account.StartsWith($"{provider}_", StringComparison.Ordinal);

    /// Browsers are started from the game's thread.
    static Action<string> MakeOpener()
    {
        var world = World.Current;
        return page => world.Post(() => world.App.OpenAddress(page));
    }

    async Task<(List<string>, Dictionary<string, Fields>)> SignInAndFind(AccountProvider provider, Action<string> openPage, CancellationToken stop)
    {
        var proof = await AccountLogin.SignIn(provider, cloud.User, openPage, stop);
        return (await cloud.SignIn(provider.Name, proof, stop), await cloud.FindRecords(stop));
    }

    static PlayerRecord Read(string documentID, Fields fields)
    {
        var record = PlayerRecord.Tidy(CloudForm.MakeFromDictionaryByAttribute<PlayerRecord>(fields)!);
        record.documentID = documentID;
        return record;
    }

    /// Answers the document's ID. A record that comes from the cloud lies there already.
    async Task<string> Write(AccountPlan plan, PlayerRecord local)
    {
        if (plan.CloudRecord is not null) return plan.DocumentID;
        var record = local.Clone();
        plan.Bind(record, plan.DocumentID);
        var fields = CloudForm.MakeToDictionaryByAttribute(record)!;
        if (plan.DocumentID == "") return await cloud.Add(fields);
        await cloud.Write(CloudNames.USER_COLLECTION_ID, plan.DocumentID, fields, merge: true);
        return plan.DocumentID;
    }

    /// Who plays here from the next start on, with the same settings.
    static void SwitchTo(string userID)
    {
        var (users, notes) = (NotesKeeper.I, Global.Notes!);
        if (userID == notes.ID) return;
        PlatformData.Change(data => data.userBeforeSignIn = data.userBeforeSignIn == "" ? notes.ID : data.userBeforeSignIn);
        if (!users.ContainsUserID(userID))
        {
            users.AddNotes(userID, notes.startLevelGroup, notes.startLevel, false, notes.isOnReleaseLevel, notes.languageID);
            var next = Json.JsonToObject<PlayerNotes>(Json.ObjectToJson(notes))!;
            next.ID = userID;
            users.SaveNotes(next);
        }
        users.MarkAsSelected(userID);
    }

    // ---- signing out

    /// All that was played must be in the account first. Without the last account the computer goes back to who played here before.
    public Routine TryLogout(string provider, Action<bool> callback) => _owner.StartRoutine(ProcessLogout(provider, callback));

    IEnumerator<Wait> ProcessLogout(string provider, Action<bool> callback)
    {
        if (_owed is not null) yield return Wait.For(Pay());
        var answer = new Answer<bool>(CloudAnswers.Answer(_owed is null ? cloud.SignOut(provider) : Task.FromCanceled(new(true))),
            "SignOut");
        while (!answer.HasCome) yield return Wait.NextFrame;
        if (answer.IsSuccess)
        {
            SetLoggedIn(provider, false);
            if (!IsLoggedInByThirdParty) yield return Wait.For(LeaveRecord());
        }
        callback(answer.IsSuccess);
    }

    IEnumerator<Wait> LeaveRecord()
    {
        StopListeningCloudData();
        PlatformData.Change(static data => data.signedInWith = []);
        var before = PlatformData.Load().userBeforeSignIn;
        if (before == "")
            yield return ProtocolManager.I.Ask<AResponseParam>(ProtocolID.SignOut, new Protocol_SignOut.RequestParam());
        else NotesKeeper.I.MarkAsSelected(before);
        PlatformData.Change(static data => data.userBeforeSignIn = "");
    }

    /// The player deleted the account on another computer.
    void ShowLogoutRefreshLoading() => _owner.StartRoutine(Leave());

    IEnumerator<Wait> Leave()
    {
        foreach (var provider in SignedInWith) cloud.SignOut(provider).HandleTask("SignOut", static _ => { });
        yield return Wait.For(LeaveRecord());
        ShowRefreshLoading();
    }

    /// Everything of the player that the server keeps.
    public void RequestDeleteUser(Action<bool> callback)
    {
        StopListeningCloudData();
        _owed = null;
        cloud.DeleteEverything().HandleTask("DeleteEverything", isDone =>
        {
            if (!isDone) ListenCloudData();
            callback(isDone);
        });
    }
}
