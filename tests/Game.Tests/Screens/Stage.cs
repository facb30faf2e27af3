using Fernwick;

namespace Game.Tests;

/// <summary>The real root of the user interface, with screens that log their callbacks.
/// Steps are short texts: "push Intro", "open Shop", "tap close".</summary>
sealed class Stage : WatchedScreen
{
    readonly string _folder = Directory.CreateTempSubdirectory("screens").FullName;

    public List<string> Story { get; } = [];
    public PageManager Pages => PageManager.I;
    public PopupManager Popups => PopupManager.I;

    /// <summary>Called at each callback of a screen, for example with "Shop push".</summary>
    public Action<string>? Heard { get; set; }

    public Stage(ulong seed = 1) : base(new(seed))
    {
        WritePage(PageID.Intro, "bgmID='bgm_common'");
        WritePage(PageID.NewLobby, "bgmID='bgm_merge'");
        WritePage(PageID.InGame);
        WritePage(PageID.LoadingRefresh, "bgmCheckType='Stop'");
        foreach (var popup in new[] { PopupID.MsgBox, PopupID.Shop, PopupID.General }) WritePopup(popup);
        WritePopup(PopupID.Continue, "closeAtMarginClick='false'");
        WritePopup(PopupID.MsgTooltip, "", 200);
        WritePopup(PopupID.MsgModeless, "", 200);

        GameApp.Prepare(World);
        World.Resources = World.Resources.With(_folder);
        World.Set<Action<string>>(Hear);
        new Node(World, "main").Add<MainThreadHelper>();
        Template.Get("UI/Screens/UIManager").Instantiate(World);
        Wait(0.1f);
    }

    public override void Dispose()
    {
        base.Dispose();
        Patience.Delete(_folder);
    }

    void WritePage(PageID id, string settings = "") => Write($"UI/Screens/Page/{id}", $"""
        <Node rect="stretch"><TalkingPage which="{id}" {settings} safeAreaRectTransform="@area" /><Node name="area" rect="stretch" />
          <Node name="{id}_button" template="UI/Common/Button" rect="bottom 0 100 320 120" click="OnBtn" isPrimary="true" /></Node>
        """);

    void WritePopup(PopupID id, string settings = "", float size = 700) => Write($"UI/Screens/Popup/{id}", $"""
        <Node rect="stretch"><TalkingPopup which="{id}" {settings} />
          <Node name="{id}_panel" rect="center {size} {size}"><Image />
            <Node name="{id}_close" template="UI/Common/CloseButton" rect="topright 116 116" />
            <Node name="{id}_button" template="UI/Common/Button" rect="bottom {size / 2} 80" click="OnBtn" isPrimary="true" /></Node></Node>
        """);

    public void Write(string path, string text)
    {
        var file = Path.Combine(_folder, path + ".xml");
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, text);
    }

    void Hear(string what)
    {
        Story.Add(what);
        Heard?.Invoke(what);
    }

    // ---- steps of tests

    /// <summary>Takes these steps, and returns the callbacks of the screens meanwhile.</summary>
    public string Do(string steps)
    {
        Story.Clear();
        foreach (var step in steps.Split(", ")) Do(step.Split(' '));
        return string.Join(", ", Story);
    }

    void Do(string[] step)
    {
        var name = step.Length > 1 ? step[1] : "";
        switch (step[0])
        {
            case "push": Pages.Push(PageOf(name), false); break;
            case "fade": Pages.Push(PageOf(name), true); break;
            case "pop": Pages.Pop(name == "fading"); break;
            case "replace": Pages.Replace(PageOf(name), step.Length > 2); break;
            case "until": Pages.PopUntil(PageOf(name), false); break;
            case "free": Pages.ClearInstance(); break;
            case "open": Popups.Push(PopupOf(name)); break;
            case "swap": Popups.Replace(PopupOf(name)); break;
            case "close" when name == "": Popups.Pop(); break;
            case "close": Popups.Pop(PopupOf(name)); break;
            case "closeUntil": Popups.PopUntil(PopupOf(name)); break;
            case "closeAll": Popups.ClearPopups(); break;
            case "key": Press(Enum.Parse<Key>(name)); break;
            case "tap": Tap(name); break;
            case "wait": Wait(name == "" ? 1 : float.Parse(name)); break;
            default: throw new ArgumentException(string.Join(' ', step));
        }
    }

    static PageID PageOf(string name) => Enum.Parse<PageID>(name);
    static PopupID PopupOf(string name) => Enum.Parse<PopupID>(name);

    /// <summary>Touches the middle of the uppermost node of this name.</summary>
    public void Tap(string name) => Tap(PlaceOf(name));

    public Vector2 PlaceOf(string name) => name == "margin" ? new(30, 1000) : Find(name)!.Rect!.WorldBox.Center;
}

/// <summary>A page that logs its callbacks. Its template says which one it is.</summary>
public sealed class TalkingPage : APage
{
    PageID _which = PageID.None;

    public override PageID PageID => _which;
    void Tell(string what) => World.Get<Action<string>>()($"{_which} {what}");

    void OnBtn() => Tell("clicked");
    protected override void OnUIInit() => Tell("init");
    protected override void OnUISetInfo() => Tell("info");
    protected override void OnUIEnable() => Tell("enable");
    protected override void OnUIPush() => Tell("push");
    protected override void OnUIPushAfterFade() => Tell("pushed");
    protected override void OnUICover(PageID fromPageID) => Tell($"cover:{fromPageID}");
    protected override void OnUIRecover(PageID fromPageID) => Tell($"recover:{fromPageID}");
    protected override void OnUIRecoverAfterFade() => Tell("recovered");
    protected override void OnUILoseFocus(PopupID fromPopupID) => Tell($"lose:{fromPopupID}");
    protected override void OnUIRegainFocus(PopupID fromPopupID) => Tell($"regain:{fromPopupID}");
    protected override void OnUIApplicationPause(bool pauseStatus) => Tell($"paused:{pauseStatus}");
    protected override void OnUIApplicationFocus(bool hasFocus) => Tell($"focused:{hasFocus}");
    protected override void OnUIPop() => Tell("pop");
    protected override void OnUIDisable() => Tell("disable");
}

/// <summary>A popup that logs its callbacks. Its template says which one it is.</summary>
public sealed class TalkingPopup : APopup
{
    PopupID _which = PopupID.None;

    public override PopupID PopupID => _which;
    void Tell(string what) => World.Get<Action<string>>()($"{_which} {what}");

    void OnBtn() => Tell("clicked");
    protected override void OnUIInit() => Tell("init");
    protected override void OnUISetInfo() => Tell("info");
    protected override void OnUIEnable() => Tell("enable");
    protected override void OnUIPush() => Tell("push");
    protected override void OnUICover(PageID fromPageID) => Tell($"cover:{fromPageID}");
    protected override void OnUIRecover(PageID fromPageID) => Tell($"recover:{fromPageID}");
    protected override void OnUILoseFocus(PopupID fromPopupID) => Tell($"lose:{fromPopupID}");
    protected override void OnUIRegainFocus(PopupID fromPopupID) => Tell($"regain:{fromPopupID}");
    protected override void OnUIApplicationPause(bool pauseStatus) => Tell($"paused:{pauseStatus}");
    protected override void OnUIApplicationFocus(bool hasFocus) => Tell($"focused:{hasFocus}");
    protected override void OnUIPop() => Tell("pop");
    protected override void OnUIDisable() => Tell("disable");
}
