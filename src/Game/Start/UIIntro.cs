namespace Fernwick;

/// The title picture. Behind it the game gets ready, asks a new player in, and opens the fair or the first level.
public sealed class UIIntro : APage
{
    /// Seconds that the picture stands at least.
    float _minLoadingDuration = 0.6f;

    Text _versionText = null!, _stateText = null!;
    Node _loading = null!;

    public override PageID PageID => PageID.Intro;
    protected override bool OnUIBtnEscape() => true;

    protected override void OnUIPush()
    {
        _versionText.Value = StringDataManager.I.GetString("common.ui.build_version", Common.ApplicationVersion);
        StartRoutine(Process());
    }

    IEnumerator<Wait> Process()
    {
        var earliest = World.Clock.RealNow + _minLoadingDuration;
        ShowStoreProblem();
        yield return Wait.For(Global.I.ProcessLoadAllManagers());
        if (Global.I.LoadError is { } error)
        {
            _stateText.Value = $"Files of the game are damaged. Please install it again.\n{error.GetBaseException().Message}";
            yield break;
        }
        Global.I.LoadLocalData();
        if (!PlatformData.Load().IsWelcomed)
        {
            while (World.Clock.RealNow < earliest) yield return Wait.NextFrame;
            _loading.Active = false;
            PopupManager.I.Push(PopupID.Welcome);
            while (PopupManager.I.Contains(PopupID.Welcome)) yield return Wait.NextFrame;
            _loading.Active = true;
        }
        Screens.ReadAhead(World);
        World.Scenes.Load("OutGame");
        World.Scenes.Add("InGame");
        while (World.Clock.RealNow < earliest || World.Find<InGameManager>() is null || OutGameManager.I is null) yield return Wait.NextFrame;
        LoadPlayer();
    }

    /// What can't be saved is said once; the game goes on without.
    void ShowStoreProblem()
    {
        if (World.Find<KeyValueStore>() is { Problem: not "" and var problem }) _stateText.Value = problem;
    }

    void LoadPlayer() => MainAssetCommon.CallProtocol_GetServerUserData(true, error =>
    {
        if (error == ProtocolErrorCode.Success) Enter();
        else UIGeneralForceOneButton.Show("intro.error_title", "intro.error_desc", "common.button_restart", LoadPlayer);
    });

    /// New players begin to play at once. Who can't pay for that begins in the fair.
    void Enter()
    {
        if (MainAssetCommon.MakeDirectStartInfo() is { } next) Global.StartInGame_Main(next, _ => OpenLobby());
        else OpenLobby();
    }

    static void OpenLobby()
    {
        World.Current.Get<InGameManager>().Disable();
        PageManager.I.Replace(PageID.NewLobby, true);
    }
}
