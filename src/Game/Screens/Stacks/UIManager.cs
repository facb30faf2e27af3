namespace Fernwick;

/// <summary>The root of the user interface: its canvases and layers, and the sizes for all screens.</summary>
public sealed partial class UIManager : SingletonComponent<UIManager>
{
    public Canvas Canvas { get; private set; } = null!;
    public Canvas TutorialCanvas { get; private set; } = null!;
    public Canvas ScreenshotCanvas { get; private set; } = null!;

    /// <summary>Canvas above all screens.</summary>
    public Canvas OverlayCanvas { get; private set; } = null!;
    public Canvas DevelopCanvas { get; private set; } = null!;

    /// <summary>Holds flying rewards and other effects above the screens.</summary>
    public Node EffectParent { get; private set; } = null!;
    public int EffectParentSortingOrder { get; set; }

    /// <summary>True if the stacks log their entries after each change.</summary>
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

    /// <summary>Largest aspect ratio over which screens spread their contents, as width and height. A higher window shows more scenery.</summary>
    Vector2 _maxSafeAreaResolution = new(1440, 3040);

    /// <summary>Nodes that are fitted to the safe area, besides the screens.</summary>
    Node[] _safeAreas = [];

    /// <summary>In a wide window, screens keep to the portrait area in its middle.</summary>
    public float ScreenSafeAreaWidth => Canvas.Node.Rect!.Size.X;
    public float ScreenSafeAreaHeight => Math.Min(ScreenHeight, ScreenSafeAreaWidth * _maxSafeAreaResolution.Y / _maxSafeAreaResolution.X);

    /// <summary>Middle of the safe area, relative to the middle of the screen.</summary>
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

    /// <summary>True while a dimmer is held: then neither touches nor keys nor tools may do anything.</summary>
    public static bool IsDimmerEnabled() => ProgressDimmer.I?.IsEnabled() == true || TopDimmer.I?.IsEnabled() == true;

    /// <summary>Opens the console of developers.</summary>
    public void OnBtnCheat()
    {
        if (IsDimmerEnabled() || BehaviorTreeManager.I is { IsShowing: true } || PageManager.I.GetCurrPageData() is not { } page) return;
        if (!page.Contains(PopupID.Cheat)) PopupManager.I.Push(PopupID.Cheat, hidePrev: false);
    }
}
