namespace Fernwick;

/// The root of the user interface: its canvases and layers, and the sizes that screens go by.
public sealed partial class UIManager : SingletonMonoBehaviour<UIManager>
{
    Canvas _canvas = null!, _tutorialCanvas = null!, _screenshotCanvas = null!, _overlayCanvas = null!, _developCanvas = null!;
    Node _disabledTransform = null!;
    Node _effectParent = null!;

    public Canvas Canvas => _canvas;
    public Canvas TutorialCanvas => _tutorialCanvas;
    public Canvas ScreenshotCanvas => _screenshotCanvas;
    public Canvas OverlayCanvas => _overlayCanvas;
    public Canvas DevelopCanvas => _developCanvas;

    /// Screens that wait for their next use hang here.
    public Node DisabledTransform => _disabledTransform;

    /// Flying rewards and other effects hang here, above the screens.
    public Node EffectParent => _effectParent;

    // ---- sizes, in the units of the canvas

    public float ScreenWidth => World.Screen.Size.X / Scale;
    public float ScreenHeight => World.Screen.Size.Y / Scale;
    public float ScreenSafeAreaWidth => ScreenWidth;
    public float ScreenSafeAreaHeight => ScreenHeight;
    public Vector2 ScreenSafeAreaPos => default;
    float Scale => _canvas.Node.Scale.X;

    public bool EnabledPrintStack { get; set; } = true;

    public static bool IsDimmerEnabled() => TopDimmer.I?.IsEnabled() == true || ProgressDimmer.I?.IsEnabled() == true;

    /// The game must not be interrupted by keys or tools now.
    internal static bool IsOccupied => IsDimmerEnabled();
}
