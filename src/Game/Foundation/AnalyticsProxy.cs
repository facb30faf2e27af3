namespace Fernwick;

/// <summary>Tells listeners, such as the analytics, which screens open and which buttons are pressed.</summary>
public sealed class AnalyticsProxy
{
    Action<string, bool>? _sceneView;
    Action<string, bool, bool, string>? _buttonClick;

    /// <summary>Called when a screen opens, with its name, and whether it is a popup.</summary>
    public static Action<string, bool>? sceneViewEvent { get => OfWorld._sceneView; set => OfWorld._sceneView = value; }

    /// <summary>Called when a button is pressed, with the screen's name, whether the answer is a yes, whether the screen is a popup,
    /// and the button's path.</summary>
    public static Action<string, bool, bool, string>? buttonClickEvent { get => OfWorld._buttonClick; set => OfWorld._buttonClick = value; }

    static AnalyticsProxy OfWorld => World.Current.GetOrMake<AnalyticsProxy>();
}
