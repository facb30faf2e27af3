using System.Diagnostics;

namespace Fernwick;

/// The title picture. Behind it the game gets ready, asks a new player in, and opens the fair or the first level.
public sealed class UIIntro : APage
{
    /// Seconds that the picture stands at least.
    float _minLoadingDuration = 0.6f;

    /// Of the wall clock. A start that takes longer is reported, with what it is busy with.
    float _stuckSeconds = 10;
    string _step = "";

    Text _versionText = null!;
    Node _loading = null!, _dress = null!;

    public override PageID PageID => PageID.Intro;
    protected override bool OnUIBtnEscape() => true;

    protected override void OnUIPush()
    {
        _versionText.Value = StringDataManager.I.GetString("common.ui.build_version", GameBuild.ApplicationVersion);
        // A new season first greets in the fair.
        _dress.Active = ThemeResManager.FindResourceThemeEventData() is { } season && ResourceThemeStep.HasGreeted(season);
        StartRoutine(Process());
        StartRoutine(CheckStuck());
    }

    /// The time in which the player answers something doesn't count.
    IEnumerator<Wait> CheckStuck()
    {
        var watch = Stopwatch.StartNew();
        while (watch.Elapsed.TotalSeconds < _stuckSeconds)
        {
            if (PopupManager.I.GetStackCount() > 0) watch.Stop();
            else watch.Start();
            yield return Wait.NextFrame;
        }
        CrashReporter.I.Tell("Start", $"Intro Stuck. Step : {_step}");
    }

    IEnumerator<Wait> Process()
    {
        var earliest = World.Clock.RealNow + _minLoadingDuration;
        _step = "tables and levels";
        yield return Wait.For(Global.I.ProcessLoadAllManagers());
        if (Global.I.LoadError is { } error)
        {
            TellOfDamage(error.Message);
            yield break;
        }
        _step = "saves";
        // Another copy of the game may be about to save.
        while (World.Find<KeyValueStore>() is { State: StoreState.InUse }) yield return Wait.NextFrame;
        // What can't be read may be that of a known player.
        if (World.Find<KeyValueStore>() is { State: StoreState.OnlyInMemory } && !PlatformData.Load().IsWelcomed)
            yield return Wait.For(Global.I.Node.Require<StoreTrouble>().WaitForAnswer());
        Global.I.LoadLocalData();
        // Not before it is known whether the player wants music.
        World.Sounds.Play("bgm_common");
        World.Sounds.Warm(["sfx_common_open", "sfx_common_click"]);
        if (World.Find<KeyValueStore>()?.TakeRepair() is { } repair) yield return Wait.For(TellOfRepair(repair));
        Global.I.Connect();
        if (!PlatformData.Load().IsWelcomed)
        {
            while (World.Clock.RealNow < earliest) yield return Wait.NextFrame;
            _loading.Active = false;
            PopupManager.I.Push(PopupID.Welcome);
            while (PopupManager.I.Contains(PopupID.Welcome)) yield return Wait.NextFrame;
            _loading.Active = true;
            CloudLink.I.LogFirstOpenCustom();
        }
        // Who has not agreed to it yet is not watched.
        (AnalyticsProxy.sceneViewEvent, AnalyticsProxy.buttonClickEvent) = (CloudLink.I.LogSceneView, CloudLink.I.LogButtonClick);
        _step = "films";
        yield return Wait.For(BeginFilms());
        _step = "scenes";
        Screens.ReadAhead(World);
        World.Scenes.Load("OutGame");
        World.Scenes.Add("InGame");
        // Both stand at the end of this frame, unless their files are torn.
        yield return Wait.NextFrame;
        if (World.Find<InGameManager>() is null || OutGameManager.I is null)
        {
            TellOfDamage("A scene can't be read.");
            yield break;
        }
        _step = "cloud";
        yield return Wait.For(CloudLink.I.WaitForFirstSync());
        _step = "player";
        while (World.Clock.RealNow < earliest) yield return Wait.NextFrame;
        LoadPlayer();
    }

    /// Whom they are for must be settled before the first one is loaded.
    static IEnumerator<Wait> BeginFilms()
    {
        var isSettled = false;
        ADManager.I.Initialize(ConstDataManager.I.Data.advertiser == AdvertiserKind.Sample ? new SampleAdvertiser() : null);
        ADManager.I.InitTargeting(LocalSaveManager.I.GetAge(), () => isSettled = true);
        while (!isSettled) yield return Wait.NextFrame;
    }

    void TellOfDamage(string what)
    {
        _loading.Active = false;
        var strings = StringDataManager.I;
        PopupManager.I.Push(PopupID.GeneralForceOneButton, new UIGeneralForceOneButton.Param(
            strings.GetString("intro.damaged_title"), strings.GetString("intro.damaged_desc", what), strings.GetString("common.button_quit"),
            World.App.Quit));
    }

    IEnumerator<Wait> TellOfRepair(StoreRepair repair)
    {
        var isRead = false;
        _loading.Active = false;
        Tell(StringDataManager.I.GetString("save_lost.title"),
            DamagedSave.Describe(repair, RecordKeeper.I.LoadRecord(RecordKeeper.MakeKey(Global.Notes!.ID))), () => isRead = true);
        while (!isRead) yield return Wait.NextFrame;
        _loading.Active = true;
    }

    /// A damaged save is never passed over in silence, nor one that would lose something here.
    void LoadPlayer()
    {
        var id = Global.Notes!.ID;
        if (RecordKeeper.I.IsLost(id, out var earlier)) TellOfLoss(id, earlier);
        else if (DamagedSave.FindNewerVersion(id) is { } version)
        {
            _loading.Active = false;
            PopupManager.I.Push(PopupID.GeneralForceOneButton, new UIGeneralForceOneButton.Param(StringDataManager.I.GetString("save_newer.title"),
                StringDataManager.I.GetString("save_newer.desc", version, GameBuild.ApplicationVersion),
                StringDataManager.I.GetString("common.button_quit"), World.App.Quit));
        }
        else AskForPlayer();
    }

    /// An earlier record can take the place of the lost one.
    void TellOfLoss(string id, PlayerRecord? earlier)
    {
        if (earlier is null)
        {
            Tell(StringDataManager.I.GetString("save_lost.title"), StringDataManager.I.GetString("save_lost.desc_anew"), AskForPlayer);
            return;
        }
        PopupManager.I.Push(PopupID.MsgConfirm, new UIMsgConfirm.Param
        {
            Title = StringDataManager.I.GetString("save_lost.title"), Contents = StringDataManager.I.GetString("save_lost.desc", earlier.level),
            YesButton = StringDataManager.I.GetString("common.button_continue"), NoButton = StringDataManager.I.GetString("save_lost.anew"),
            closeAtMarginClick = false,
            OnConfirmAction = goesOn =>
            {
                if (goesOn) RecordKeeper.I.SaveRecord(RecordKeeper.MakeKey(id), earlier);
                AskForPlayer();
            },
        });
    }

    void AskForPlayer() => PlayerCalls.CallProtocol_GetPlayerRecord(true, error =>
    {
        if (error != ProtocolErrorCode.Success)
        {
            UIGeneralForceOneButton.Show("intro.error_title", "intro.error_desc", "common.button_restart", AskForPlayer);
            return;
        }
        if (Global.TemporaryInfoManager.brokenOff is { oldRecord: { } before }) LevelLogs.TrySendEndInGameLog_SessionFail(before);
        IAPManager.I.InitializeIAP(ConstDataManager.I.Data.store switch
        {
            StoreKind.PocketMoney => new PocketMoneyStore(UIPocketMoney.Show),
            StoreKind.Practice => new PracticeStore(UIPracticeStore.Show),
            _ => null,
        });
        if (Global.TemporaryInfoManager.brokenOff is { } lost && (lost.lostStreak > 0 || lost.lostCurrency != CurrencyType.None))
            TellOfBrokenOffLevel(lost);
        else Enter();
    });

    void TellOfBrokenOffLevel(Protocol_GetPlayerRecord.ResponseParam lost)
    {
        Global.TemporaryInfoManager.brokenOff = null;
        var costs = (lost.lostCurrency, lost.lostStreak) switch
        {
            (CurrencyType.None, var streak) => StringDataManager.I.GetString("broken_off.streak", streak),
            (CurrencyType.Ticket, 0) => StringDataManager.I.GetString("broken_off.ticket"),
            (_, 0) => StringDataManager.I.GetString("broken_off.life"),
            (_, var streak) => StringDataManager.I.GetString("broken_off.life_and_streak", streak),
        };
        var isRound = Global.Notes!.lastPlayedLevelCategoryID == LevelCategory.ALLSTARARENA;
        var number = isRound ? Global.Player?.AllStarArenaPlayData?.currRound ?? 1 : lost.brokenOffLevel;
        Tell(StringDataManager.I.GetString(isRound ? "broken_off.title_round" : "broken_off.title", number), costs, Enter);
    }

    static void Tell(string title, string text, Action onRead) =>
        PopupManager.I.Push(PopupID.General,
            UIGeneral.Param.MakeParamWithOneActionForTextOnly(title, text, StringDataManager.I.GetString("common.button_continue"), onRead));

    /// New players begin to play at once. Who can't pay for that begins in the fair.
    void Enter()
    {
        if (WaitingLevel.Load() is { } waiting)
        {
            if (Global.Resume(waiting)) return;
            // One that is gone counts as lost.
            LevelNotes.ForgetWaitingLevel();
            AskForPlayer();
        }
        else if (LevelStarts.MakeDirectStartInfo() is { } next)
        {
            next.beganByItself = true;
            Global.StartInGame_Main(next, _ => OpenLobby());
        }
        else OpenLobby();
    }

    static void OpenLobby()
    {
        World.Current.Get<InGameManager>().Disable();
        PageManager.I.Replace(PageID.NewLobby, true);
    }
}
