namespace Fernwick;

/// Ties the player's record to an account of one kind, or frees it again.
public sealed class UIAccountButton : Component
{
    SignInMethod _method = SignInMethod.Apple;
    Node _checkMark = null!;

    /// Servers may lead to one kind of accounts, to two or to none.
    public bool IsOffered =>
        CloudLink.I is { IsAlone: false } cloud && (cloud.FindProvider(_method) is not null || cloud.IsLoggedInBy(_method));

    protected override void OnEnable() => _checkMark.Active = CloudLink.I?.IsLoggedInBy(_method) is true;

    string Name => $"{_method}".ToLowerInvariant();

    void OnBtnAccount()
    {
        if (CloudLink.I.FindProvider(_method) is null) UIGeneral.ShowOfflinePopup();
        else if (CloudLink.I.IsLoggedInBy(_method)) AskToSignOut();
        else SignIn();
    }

    // ---- in

    /// The rest happens in the browser. Who comes back without an account closes the message.
    void SignIn()
    {
        var end = new CancellationTokenSource();
        var isOver = false;
        PopupManager.I.Push(PopupID.General, new UIGeneral.Param
        {
            title = StringDataManager.I.GetString("common.ui.sign_in_auth.title"), description = StringDataManager.I.GetString("account.in_browser"),
            confirm = StringDataManager.I.GetString("common.button.cancel"), icon = Picture.Get("icons/account"), onConfirm = end.Cancel,
            onClose = end.Cancel,
        });
        CloudLink.I.TryLogin(_method, end.Token, isSuccess =>
        {
            if (isOver) return;
            isOver = true;
            var wasCancelled = end.IsCancellationRequested;
            if (isSuccess) CloudLink.ShowRefreshLoading();
            else if (!wasCancelled)
            {
                PopupManager.I.Pop(PopupID.General);
                UIGeneral.Show("setting.login_fail_title", $"setting.desc_fail_login_{Name}", "setting.login_confirm", "icons/no_connection");
            }
        });
    }

    // ---- out

    void AskToSignOut() => PopupManager.I.Push(PopupID.MsgConfirm, new UIMsgConfirm.Param
    {
        Title = StringDataManager.I.GetString("setting.confirm_title_signout"),
        Contents = StringDataManager.I.GetString($"setting.confirm_desc_signout_{Name}"),
        OnConfirmAction = isSure =>
        {
            if (isSure) SignOut();
        },
    });

    void SignOut()
    {
        var dimmer = ProgressDimmer.I.Hold("LOGIN_DIMMER.OutGameOption");
        CloudLink.I.TryLogout(_method, isSuccess =>
        {
            dimmer.Dispose();
            if (!isSuccess) UIGeneral.ShowOfflinePopup();
            else PopupManager.I.Push(PopupID.General, UIGeneral.Param.MakeParamWithOneActionForTextOnly(
                StringDataManager.I.GetString("setting.title_signout"), StringDataManager.I.GetString($"setting.notice_desc_signout_{Name}"),
                StringDataManager.I.GetString("setting.login_confirm"), CloudLink.ShowRefreshLoading));
        });
    }
}

/// Says that the sign-in has succeeded, once the game has begun anew.
public sealed class SignedInStep : ALobbyStep
{
    public override IEnumerator<Wait> Process()
    {
        if (CloudLink.I is not { LastSignIn: not SignInMethod.None and var method } cloud) yield break;
        cloud.LastSignIn = SignInMethod.None;
        UIGeneral.Show("setting.login_success_title", $"setting.desc_success_login_{method}".ToLowerInvariant(), "setting.login_confirm",
            "icons/account", topDimmerID: DIMMER_ID);
    }
}
