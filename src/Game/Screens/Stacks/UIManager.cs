namespace Fernwick;

/// The root of the user interface: its canvases and layers, and the sizes that screens go by.
public sealed partial class UIManager : SingletonComponent<UIManager>
{
    public Canvas Canvas { get; private set; } = null!;
    public Canvas TutorialCanvas { get; private set; } = null!;
    public Canvas ScreenshotCanvas { get; private set; } = null!;

    /// Above all screens.
    public Canvas OverlayCanvas { get; private set; } = null!;
    public Canvas DevelopCanvas { get; private set; } = null!;

    /// Flying rewards and other effects hang here, above the screens.
    public Node EffectParent { get; private set; } = null!;
    public int EffectParentSortingOrder { get; set; }

    /// Whether the stacks write into the log what stands on them.
    public bool EnabledPrintStack { get; set; } = true;

    protected override void OnCreate()
    {
        base.OnCreate();
        TutorialCanvas.Camera!.Enabled = false;
        ScreenshotCanvas.Camera!.Enabled = false;
        EffectParentSortingOrder = EffectParent.Require<Canvas>().SortingOrder;
    }

    protected override void OnStart()
    {
        InitSafeAreas();
        World.Screen.Resized += FitSafeAreas;
    }

    protected override void OnDestroy()
    {
        World.Screen.Resized -= FitSafeAreas;
        base.OnDestroy();
    }

    // ---- sizes, in the units of the canvas

    float Scale => Canvas.Node.Scale.X;
    public float ScreenWidth => World.Screen.Size.X / Scale;
    public float ScreenHeight => World.Screen.Size.Y / Scale;

    /// The largest part that screens spread their contents over: a higher window shows more scenery.
    Vector2 _maxSafeAreaResolution = new(1440, 3040);

    /// What is fitted to the safe area besides the screens.
    Node[] _safeAreas = [];

    /// In a wide window, screens keep to the portrait area in its middle.
    public float ScreenSafeAreaWidth => Canvas.Node.Rect!.Size.X;
    public float ScreenSafeAreaHeight => Math.Min(ScreenHeight, ScreenSafeAreaWidth * _maxSafeAreaResolution.Y / _maxSafeAreaResolution.X);

    /// Its middle, from the middle of the screen.
    public Vector2 ScreenSafeAreaPos => Vector2.Zero;

    void FitSafeAreas()
    {
        InitSafeAreas();
        PageManager.I?.SetSafeAreas();
    }

    public void InitSafeAreas()
    {
        foreach (var area in _safeAreas)
        {
            var rect = area.AddRect();
            rect.AnchorMin = rect.AnchorMax = new(0.5f);
            rect.Size = new(ScreenSafeAreaWidth, ScreenSafeAreaHeight);
            area.Position = ScreenSafeAreaPos;
        }
    }

    /// Neither touches nor keys nor tools may interrupt the game then.
    public static bool IsDimmerEnabled() => ProgressDimmer.I?.IsEnabled() == true || TopDimmer.I?.IsEnabled() == true;

    /// The console of developers.
    public void OnBtnCheat()
    {
        if (IsDimmerEnabled() || BehaviorTreeManager.I is { IsShowing: true } || PageManager.I.GetCurrPageData() is not { } page) return;
        if (!page.Contains(PopupID.Cheat)) PopupManager.I.Push(PopupID.Cheat, hidePrev: false);
    }
}
