namespace Fernwick;

/// Signs the player in with one provider, or out again.
public sealed class UIAccountButton : Component
{
    /// Index of the provider in `CloudLink.Providers`.
    readonly int _place = 0;
    Text _nameText = null!;
    Node _checkMark = null!;

    /// False if the server offers fewer providers than the screen has buttons.
    public bool IsOffered => Provider != "";

    string Provider => CloudLink.I is { IsAlone: false } cloud ? cloud.Providers.ElementAtOrDefault(_place) ?? "" : "";

    protected override void OnEnable()
    {
        _nameText.Value = Provider;
        _checkMark.Active = CloudLink.I is { IsPassRefused: false } cloud && cloud.IsLoggedInBy(Provider);
    }

    void OnBtnAccount()
    {
        if (CloudLink.I.IsLoggedInBy(Provider) && !CloudLink.I.IsPassRefused) AskToSignOut();
        else if (CloudLink.I.FindProvider(Provider) is null) UIGeneral.ShowOfflinePopup();
        else SignIn();
    }

    // ---- signing in

    void SignIn()
    {
        var (provider, known) = (Provider, CloudLink.I.KnownProvider);
        WaitForBrowser(known is null ? StringDataManager.I.GetString("account.in_browser")
                : StringDataManager.I.GetString("account.in_browser_twice", known.Name, provider),
            provider, (stop, callback) => CloudLink.I.TryLogin(provider, stop, callback), CloudLink.ShowRefreshLoading,
            CloudLink.I.IsRemovable(provider) ? () => AskToRemoveOther(provider) : null);
    }

    /// Shows a message that cancels the sign-in when it is closed. `begin` opens the page of `provider` in the browser. `onRefused`: null to say only
    /// that the sign-in was refused.
    void WaitForBrowser(string description, string provider, Action<CancellationToken, Action<SignInResult>> begin, Action onDone,
        Action? onRefused = null)
    {
        var end = new CancellationTokenSource();
        PopupManager.I.Push(PopupID.General, new UIGeneral.Param
        {
            title = StringDataManager.I.GetString("common.ui.sign_in_auth.title"), description = description,
            confirm = StringDataManager.I.GetString("common.button.cancel"), icon = Picture.Get("icons/account"), onConfirm = end.Cancel,
            onClose = end.Cancel,
        });
        begin(end.Token, result =>
        {
            var isCancelled = end.IsCancellationRequested;
            if (!isCancelled) PopupManager.I.Pop(PopupID.General);
            if (result == SignInResult.Done) onDone();
            else if (isCancelled) return;
            else if (result == SignInResult.OtherAccount) AskToSignOut();
            else if (result == SignInResult.Refused && onRefused is not null) onRefused();
            else PopupManager.I.Push(PopupID.General, result == SignInResult.Refused
                ? Tell("setting.login_fail_title", "setting.desc_refused_login", provider, "icons/account")
                : Tell("setting.login_fail_title", "setting.desc_fail_login", provider, "icons/no_connection"));
        });
    }

    /// The provider's account wasn't added. Somebody may have added another one, on this computer or elsewhere.
    void AskToRemoveOther(string provider) => Ask("setting.login_fail_title", StringDataManager.I.GetString("account.not_added", provider),
        () => Remove(provider));

    static void Ask(string titleID, string question, Action onYes) => PopupManager.I.Push(PopupID.MsgConfirm, new UIMsgConfirm.Param
    {
        Title = StringDataManager.I.GetString(titleID), Contents = question,
        OnConfirmAction = isSure =>
        {
            if (isSure) onYes();
        },
    });

    internal static UIGeneral.Param Tell(string titleID, string descriptionID, string provider, string icon) => new()
    {
        title = StringDataManager.I.GetString(titleID), description = StringDataManager.I.GetString(descriptionID, provider),
        confirm = StringDataManager.I.GetString("setting.login_confirm"), icon = Picture.Get(icon),
    };

    // ---- signing out

    /// The provider to which the account stays tied after a sign-out; null if the player leaves the account.
    string? Remaining => CloudLink.I.IsPassRefused ? null : CloudLink.I.SignedInWith.Find(provider => provider != Leaving);

    /// The provider that is signed out. After a sign-in with another account, that is not the provider of this button.
    string Leaving => CloudLink.I.IsLoggedInBy(Provider) ? Provider : CloudLink.I.SignedInWith[0];

    /// The game that goes on here after the sign-out, if that isn't the present one.
    PlayerRecord? GameAfter => Remaining is null && !CloudLink.I.HasProgressOnlyHere ? CloudLink.I.GameBefore : null;

    void AskToSignOut() => Ask("setting.confirm_title_signout", DescribeSignOut(), SignOut);

    /// Returns where the present game can be found after the sign-out, and which one goes on here.
    string DescribeSignOut() =>
        CloudLink.I.IsRemovable(Leaving)
            ? StringDataManager.I.GetString("setting.confirm_desc_signout_added", CloudLink.I.FirstProvider!.Name, Leaving)
        : Remaining is { } other
            ? StringDataManager.I.GetString("setting.confirm_desc_signout_one", other, Leaving)
        : GameAfter is { } after
            ? StringDataManager.I.GetString("setting.confirm_desc_signout_before", Leaving, after.level)
        : StringDataManager.I.GetString("setting.confirm_desc_signout", Leaving);

    void SignOut()
    {
        var (provider, leavesGame) = (Leaving, GameAfter is not null);
        if (CloudLink.I.IsRemovable(provider))
        {
            Remove(provider);
            return;
        }
        var dimmer = ProgressDimmer.I.Hold("LOGIN_DIMMER.OutGameOption");
        CloudLink.I.TryLogout(provider, isSuccess =>
        {
            dimmer.Dispose();
            if (isSuccess) TellOfSignOut(provider, leavesGame);
            else UIGeneral.ShowOfflinePopup();
        });
    }

    void Remove(string provider)
    {
        if (CloudLink.I.FirstProvider is { } first)
            WaitForBrowser(StringDataManager.I.GetString("account.in_browser"), first.Name,
                (stop, callback) => CloudLink.I.Remove(provider, stop, callback), () => TellOfSignOut(provider, leavesGame: false));
        else UIGeneral.ShowOfflinePopup();
    }

    static void TellOfSignOut(string provider, bool leavesGame) => PopupManager.I.Push(PopupID.General,
        UIGeneral.Param.MakeParamWithOneActionForTextOnly(StringDataManager.I.GetString("setting.title_signout"),
            StringDataManager.I.GetString($"setting.notice_desc_signout{(leavesGame ? "_before" : "")}", provider),
            StringDataManager.I.GetString("setting.login_confirm"), CloudLink.ShowRefreshLoading));
}
