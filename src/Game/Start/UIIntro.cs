using System.Diagnostics;

namespace Fernwick;

/// <summary>The title page. Loads the game, welcomes a new player, and opens the fair or a level.</summary>
public sealed partial class UIIntro : APage
{
    /// <summary>Seconds for which the title is shown at least.</summary>
    float _minLoadingDuration = 0.6f;

    /// <summary>Real seconds after which a start is reported as stuck, with its current step.
    /// After twice this time, the player is told of a failed one.</summary>
    internal float _stuckSeconds = 10;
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
        StartRoutine(CheckStuck(StartRoutine(Process())));
    }

    /// <summary>Reports a start that takes too long, and tells the player if it has ended without opening the fair or a level.</summary>
    IEnumerator<Wait> CheckStuck(Routine start)
    {
        yield return Wait.For(WaitWithoutPopup());
        CrashReporter.I.Tell("Start", $"Intro Stuck. Step : {_step}");
        yield return Wait.For(start);
        yield return Wait.For(WaitWithoutPopup());
        TellOfDamage($"The start ended after '{_step}'.");
    }

    /// <summary>Waits for `_stuckSeconds`. Time with an open popup doesn't count.</summary>
    IEnumerator<Wait> WaitWithoutPopup()
    {
        var watch = Stopwatch.StartNew();
        while (watch.Elapsed.TotalSeconds < _stuckSeconds)
        {
            if (PopupManager.I.GetStackCount() > 0) watch.Stop();
            else watch.Start();
            yield return Wait.NextFrame;
        }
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
        yield return Wait.For(LoadSaves());
        Global.I.Connect();
        if (!PlatformData.Load().IsWelcomed) yield return Wait.For(WelcomeNewPlayer(earliest));
        // No analytics before the player has agreed to the rules.
        (AnalyticsProxy.sceneViewEvent, AnalyticsProxy.buttonClickEvent) = (Analytics.I.LogSceneView, Analytics.I.LogButtonClick);
        _step = "videos";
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

    IEnumerator<Wait> LoadSaves()
    {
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
    }

    /// <summary>`earliest`: real time at which the title may end.</summary>
    IEnumerator<Wait> WelcomeNewPlayer(double earliest)
    {
        while (World.Clock.RealNow < earliest) yield return Wait.NextFrame;
        _loading.Active = false;
        PopupManager.I.Push(PopupID.Welcome);
        while (PopupManager.I.Contains(PopupID.Welcome)) yield return Wait.NextFrame;
        _loading.Active = true;
        Analytics.I.LogFirstOpenCustom();
    }

    /// <summary>Prepares the videos. The player's age must be passed on before the first one is loaded.</summary>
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

    /// <summary>Tells the player what was lost when the store repaired a damaged file.</summary>
    IEnumerator<Wait> TellOfRepair(StoreRepair repair)
    {
        var isRead = false;
        _loading.Active = false;
        Tell(StringDataManager.I.GetString("save_lost.title"), DamagedSave.Describe(repair, Global.Notes!.ID), () => isRead = true);
        while (!isRead) yield return Wait.NextFrame;
        _loading.Active = true;
    }
}
