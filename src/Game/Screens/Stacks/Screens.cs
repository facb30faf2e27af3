namespace Fernwick;

/// <summary>Creates and removes the screens of both stacks.</summary>
static class Screens
{
    static readonly string[] _folders = ["UI/Screens/Page", "UI/Screens/Page/InGame", "UI/Screens/Popup"];

    /// <summary>Loads all screens on another thread, so that opening one for the first time takes no longer than later.</summary>
    internal static void ReadAhead(World world)
    {
        var resources = world.Resources;
        world.RunJob(() =>
        {
            foreach (var path in _folders.SelectMany(resources.List)) resources.Load<Template>(path)?.Prepare();
            return true;
        }, static _ => { });
    }

    /// <summary>The entry of the top popup or, without one, of the page. Bubbles don't count.</summary>
    internal static object? Top => PageManager.I?.GetCurrPageData() is { } page
        ? page.Popups.LastOrDefault(static data => data.PopupType == PopupType.Modal) ?? (object)page : null;

    /// <summary>The popup or page that the node belongs to.</summary>
    internal static AUIComponent? Of(Node node) => (AUIComponent?)node.FindUp<APopup>() ?? node.FindUp<APage>();

    /// <summary>Returns whether the template exists and has the right component. If not, an error is logged.</summary>
    internal static bool Exists<T>(string path, string kind, Enum id) where T : AUIComponent
    {
        var template = World.Current.Resources.Load<Template>(path);
        if (template?.Is<T>() is true) return true;
        Log.Error("UI", $"Not found {kind} {(template is null ? "object" : "component")}. {id.GetType().Name} : {id}");
        return false;
    }

    /// <summary>Creates a screen that fills the layer, and initialises it.</summary>
    internal static T Take<T>(string path, Node layer) where T : AUIComponent
    {
        var node = Template.Get(path).Instantiate(layer.World, layer);
        var rect = node.AddRect();
        (rect.AnchorMin, rect.AnchorMax, rect.SizeDelta) = (Vector2.Zero, Vector2.One, Vector2.Zero);
        node.Place(Vector2.Zero);
        var screen = node.Require<T>();
        SetSafeArea(screen);
        screen.__OnUIInit();
        return screen;
    }

    internal static void SetSafeArea(AUIComponent screen)
    {
        if (UIManager.I is { } ui) screen.__OnUISetSafeArea(new(ui.ScreenSafeAreaWidth, ui.ScreenSafeAreaHeight), ui.ScreenSafeAreaPos);
    }

    internal static void Return(AUIComponent screen) => screen.Node.Destroy();

    /// <summary>Calls all listeners, even if one of them throws.</summary>
    internal static void Tell<T>(Action<T>? listeners, T argument)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
        {
            try
            {
                listener(argument);
            }
            catch (Exception e)
            {
                Log.Error("UI", $"A listener to {argument} ended with an error.", e);
            }
        }
    }
}
