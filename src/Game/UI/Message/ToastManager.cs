namespace Fernwick;

/// A line that comes and goes without a touch.
public sealed class ToastManager : SingletonMonoBehaviour<ToastManager>
{
    Node? current;

    public void Show(string text)
    {
        if (current.Exists()) current.Destroy();
        current = Template.Get("UI/Common/Toast").Instantiate(World, Node);
        current.Find<Text>()!.Value = text;
    }
}
