namespace Fernwick;

/// Through these, screens and buttons report what the player does, without knowing who listens.
public sealed class AnalyticsProxy
{
    Action<string, bool>? sceneView;
    Action<string, bool, bool, string>? buttonClick;

    /// Told the name of a screen that opens, and whether it is a popup.
    public static Action<string, bool>? sceneViewEvent { get => OfWorld.sceneView; set => OfWorld.sceneView = value; }

    /// Told the screen's name, whether the answer was a yes, whether the screen is a popup, and the button's path.
    public static Action<string, bool, bool, string>? buttonClickEvent { get => OfWorld.buttonClick; set => OfWorld.buttonClick = value; }

    static AnalyticsProxy OfWorld => World.Current.GetOrMake<AnalyticsProxy>();
}
