namespace Fernwick;

/// <summary>Signs the player in with one provider, or out again.</summary>
public sealed class UIAccountButton : Component
{
    /// <summary>Index of the provider in `AccountProviders.Names`.</summary>
    readonly int _place = 0;
    Text _nameText = null!;
    Node _checkMark = null!;

    /// <summary>False if the server offers fewer providers than the screen has buttons.</summary>
    public bool IsOffered => Provider != "";

    string Provider => CloudLink.I is { IsAlone: false } cloud ? cloud.Providers.Names.ElementAtOrDefault(_place) ?? "" : "";

    protected override void OnEnable()
    {
        _nameText.Value = Provider;
        _checkMark.Active = CloudLink.I?.Providers.IsSignedInWith(Provider) is true;
    }

    void OnBtnAccount()
    {
        if (CloudLink.I.Providers.IsSignedInWith(Provider)) AskToSignOut();
        else if (CloudLink.I.Providers.Find(Provider) is null) UIGeneral.ShowOfflinePopup();
        else SignIn();
    }

    // ---- signing in

    void SignIn()
    {
        var (provider, known) = (Provider, CloudLink.I.Providers.Known);
        WaitForBrowser(known is null ? StringDataManager.I.GetString("account.in_browser")
                : StringDataManager.I.GetString("account.in_browser_twice", known.Name, provider),
            provider, known is null ? "setting.desc_refused_login" : "account.not_added", CloudLink.ShowRefreshLoading,
            (stop, callback) => CloudLink.I.Providers.TryLogin(provider, stop, callback));
    }

    /// <summary>Shows a message that cancels the sign-in when it is closed. `begin` opens the page of `provider` in the browser.</summary>
    void WaitForBrowser(string description, string provider, string refusalID, Action onDone, Action<CancellationToken, Action<SignInResult>> begin)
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
            else PopupManager.I.Push(PopupID.General, result == SignInResult.Refused
                ? Tell("setting.login_fail_title", refusalID, provider, "icons/account")
                : Tell("setting.login_fail_title", "setting.desc_fail_login", provider, "icons/no_connection"));
        });
    }

    internal static UIGeneral.Param Tell(string titleID, string descriptionID, string provider, string icon) => new()
    {
        title = StringDataManager.I.GetString(titleID), description = StringDataManager.I.GetString(descriptionID, provider),
        confirm = StringDataManager.I.GetString("setting.login_confirm"), icon = Picture.Get(icon),
    };

    // ---- signing out

    void AskToSignOut()
    {
        var prover = CloudLink.I.Providers.ProverBeside(Provider);
        PopupManager.I.Push(PopupID.MsgConfirm, new UIMsgConfirm.Param
        {
            Title = StringDataManager.I.GetString("setting.confirm_title_signout"),
            Contents = prover is null ? DescribeSignOut() : StringDataManager.I.GetString("setting.confirm_desc_signout_added", prover, Provider),
            OnConfirmAction = isSure =>
            {
                if (!isSure) return;
                if (prover is null) SignOut();
                else Remove(prover);
            },
        });
    }

    void Remove(string prover)
    {
        var provider = Provider;
        WaitForBrowser(StringDataManager.I.GetString("account.in_browser"), prover, "setting.desc_refused_login",
            () => TellOfSignOut(provider, isGameGone: false), (stop, callback) => CloudLink.I.Providers.TryLogout(provider, stop, callback));
    }

    /// <summary>Returns where the present game can be found after the sign-out, and which one goes on here.</summary>
    static string DescribeSignOut() => CloudLink.I.GameBefore is { } before
        ? StringDataManager.I.GetString("setting.confirm_desc_signout_before", CloudLink.I.Providers.WayBack, before.level)
        : StringDataManager.I.GetString("setting.confirm_desc_signout", CloudLink.I.Providers.WayBack);

    static void SignOut()
    {
        var (provider, isGameGone) = (CloudLink.I.Providers.WayBack, CloudLink.I.GameBefore is not null);
        var dimmer = ProgressDimmer.I.Hold("LOGIN_DIMMER.OutGameOption");
        CloudLink.I.SignOut(isSuccess =>
        {
            dimmer.Dispose();
            if (isSuccess) TellOfSignOut(provider, isGameGone);
            else UIGeneral.ShowOfflinePopup();
        });
    }

    static void TellOfSignOut(string provider, bool isGameGone) => PopupManager.I.Push(PopupID.General,
        UIGeneral.Param.MakeParamWithOneActionForTextOnly(StringDataManager.I.GetString("setting.title_signout"),
            StringDataManager.I.GetString($"setting.notice_desc_signout{(isGameGone ? "_before" : "")}", provider),
            StringDataManager.I.GetString("setting.login_confirm"), CloudLink.ShowRefreshLoading));
}
