using System.Diagnostics;

namespace Fernwick;

/// The title page. Loads the game, welcomes a new player, and opens the fair or a level.
public sealed class UIIntro : APage
{
    /// Seconds for which the title is shown at least.
    float _minLoadingDuration = 0.6f;

    /// Real seconds after which a start is reported as stuck, with its current step.
    float _stuckSeconds = 10;
    string _step = "";

    Text _versionText = null!;
    Node _loading = null!, _dress = null!;

    public override PageID PageID => PageID.Intro;
    protected override bool OnUIBtnEscape() => true;

    protected override void OnUIPush()
    {
        _versionText.Value = StringDataManager.I.GetString("common.ui.build_version", GameBuild.ApplicationVersion);
        // The title shows the season's decorations only once the fair has greeted the player with them.
        _dress.Active = ThemeResManager.FindResourceThemeEventData() is { } season && ResourceThemeStep.HasGreeted(season);
        StartRoutine(Process());
        StartRoutine(CheckStuck());
    }

    /// Reports a start that takes too long. Time with an open popup doesn't count.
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
        // Wait while another copy of the game uses the data folder: it may be about to save.
        while (World.Find<KeyValueStore>() is { State: StoreState.InUse }) yield return Wait.NextFrame;
        // The folder that can't be read may hold a known player's saves: ask before a new player begins.
        if (World.Find<KeyValueStore>() is { State: StoreState.OnlyInMemory } && !PlatformData.Load().IsWelcomed)
            yield return Wait.For(Global.I.Node.Require<StoreTrouble>().WaitForAnswer());
        Global.I.LoadLocalData();
        // The settings for sound are known only from here on.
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
        // No analytics before the player has agreed to the rules.
        (AnalyticsProxy.sceneViewEvent, AnalyticsProxy.buttonClickEvent) = (CloudLink.I.LogSceneView, CloudLink.I.LogButtonClick);
        _step = "films";
        yield return Wait.For(PrepareVideos());
        _step = "scenes";
        Screens.ReadAhead(World);
        World.Scenes.Load("OutGame");
        World.Scenes.Add("InGame");
        // Both scenes are loaded at the end of this frame, unless their files are damaged.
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

    /// Prepares the videos. The player's age must be passed on before the first one is loaded.
    static IEnumerator<Wait> PrepareVideos()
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

    /// Loads the player, unless the record is damaged or comes from a newer version that knows more of it: then the player is told.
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

    /// Tells the player that the record is lost. If there is an earlier one, the player may go on with it.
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
        var isRound = Global.Notes!.lastPlayedLevelCategoryID == LevelCategory.AllStarArena;
        var number = isRound ? Global.Player?.AllStarArenaPlayData?.currRound ?? 1 : lost.brokenOffLevel;
        Tell(StringDataManager.I.GetString(isRound ? "broken_off.title_round" : "broken_off.title", number), costs, Enter);
    }

    static void Tell(string title, string text, Action onRead) =>
        PopupManager.I.Push(PopupID.General,
            UIGeneral.Param.MakeParamWithOneActionForTextOnly(title, text, StringDataManager.I.GetString("common.button_continue"), onRead));

    /// Opens the waiting level, or the next one for new players, or else the fair. The fair also opens if the next level can't be started.
    void Enter()
    {
        if (WaitingLevel.Load() is { } waiting)
        {
            if (Global.Resume(waiting)) return;
            // A waiting level that no longer exists counts as lost.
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
