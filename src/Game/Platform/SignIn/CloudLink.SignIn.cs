namespace Fernwick;

/// A computer is signed in by itself. The player can add accounts, which lead to the same record from any computer.
public sealed partial class CloudLink
{
    static readonly SignInMethod[] methods = [SignInMethod.Facebook, SignInMethod.Apple];

    List<AccountProvider> _providers = [];

    public bool IsLoggedInByFacebook => PlatformData.Load().isLoggedInFacebook;
    public bool IsLoggedInByApple => PlatformData.Load().isLoggedInApple;
    public bool IsLoggedInByThirdParty => PlatformData.Load() is { isLoggedInFacebook: true } or { isLoggedInApple: true };
    public bool IsLoggedInBy(SignInMethod method) => method == SignInMethod.Apple ? IsLoggedInByApple : IsLoggedInByFacebook;
    public IEnumerable<SignInMethod> LoggedInMethods => methods.Where(IsLoggedInBy);

    /// Null where the server has no provider for the method.
    public AccountProvider? FindProvider(SignInMethod method) => _providers.Find(provider => provider.Name == $"{method}");

    /// The method whose sign-in has just succeeded: the lobby says so.
    public SignInMethod LastSignIn { get; set; }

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
        foreach (var method in LoggedInMethods) if (!accounts.Exists(IsOf(method))) SetLoggedIn(method, false);
        if (!IsLoggedInByThirdParty) StopListeningCloudData();
    }

    static void SetLoggedIn(SignInMethod method, bool isLoggedIn) => PlatformData.Change(data =>
    {
        if (method == SignInMethod.Apple) data.isLoggedInApple = isLoggedIn;
        else data.isLoggedInFacebook = isLoggedIn;
    });

    // ---- an account

    /// Opens the provider's page, and finds out whose record goes on. The game must begin anew after a success.
    public Routine TryLogin(SignInMethod method, CancellationToken stop, Action<bool> callback) =>
        _owner.StartRoutine(ProcessLogin(method, stop, callback));

    IEnumerator<Wait> ProcessLogin(SignInMethod method, CancellationToken stop, Action<bool> callback)
    {
        // What the present account is owed would be lost when another record takes over.
        if (_owed is not null) yield return Wait.For(Pay());
        var asked = new Answer<(List<string> Accounts, Dictionary<string, Fields> Records)>(SignInAndFind(FindProvider(method)!, MakeOpener(), stop),
            "SignIn");
        while (!asked.HasCome) yield return Wait.NextFrame;
        if (!asked.IsSuccess || _owed is not null || LocalRecord is not { } local)
        {
            callback(false);
            yield break;
        }

        var (accounts, found) = asked.Value;
        var plan = AccountPlan.Make(local, [.. found.Select(static document => Read(document.Key, document.Value))], accounts.Find(IsOf(method))!,
            IsLoggedInByThirdParty);
        var written = new Answer<string>(plan is null ? Task.FromCanceled<string>(new(true)) : Write(plan, local), "Database.SetAsync");
        while (!written.HasCome) yield return Wait.NextFrame;
        if (!written.IsSuccess)
        {
            cloud.SignOut($"{method}").HandleTask("SignOut", static _ => { });
            callback(false);
            yield break;
        }

        var request = new Protocol_SignIn.RequestParam { plan = plan!, documentID = written.Value! };
        yield return ProtocolManager.I.Ask<Protocol_SignIn.ResponseParam>(ProtocolID.SignIn, request, response =>
        {
            SwitchTo(response.nextUserID);
            // Accounts that don't lead to this record are no longer signed in.
            foreach (var each in methods)
            {
                var isIn = accounts.Find(IsOf(each)) is { } account && plan!.SignIns.Contains(account);
                if (!isIn && IsLoggedInBy(each)) cloud.SignOut($"{each}").HandleTask("SignOut", static _ => { });
                SetLoggedIn(each, isIn);
            }
            LastSignIn = method;
            LogSignIn(method, isFirst: plan!.DocumentID == "");
            callback(true);
        }, _ => callback(false));
    }

    static Predicate<string> IsOf(SignInMethod method) => account => account.StartsWith($"{method}_", StringComparison.Ordinal);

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
    public Routine TryLogout(SignInMethod method, Action<bool> callback) => _owner.StartRoutine(ProcessLogout(method, callback));

    IEnumerator<Wait> ProcessLogout(SignInMethod method, Action<bool> callback)
    {
        if (_owed is not null) yield return Wait.For(Pay());
        var answer = new Answer<bool>(CloudAnswers.Answer(_owed is null ? cloud.SignOut($"{method}") : Task.FromCanceled(new(true))),
            "SignOut");
        while (!answer.HasCome) yield return Wait.NextFrame;
        if (answer.IsSuccess)
        {
            SetLoggedIn(method, false);
            if (!IsLoggedInByThirdParty) yield return Wait.For(LeaveRecord());
        }
        callback(answer.IsSuccess);
    }

    IEnumerator<Wait> LeaveRecord()
    {
        StopListeningCloudData();
        PlatformData.Change(static data => (data.isLoggedInFacebook, data.isLoggedInApple) = (false, false));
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
        foreach (var method in LoggedInMethods) cloud.SignOut($"{method}").HandleTask("SignOut", static _ => { });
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
