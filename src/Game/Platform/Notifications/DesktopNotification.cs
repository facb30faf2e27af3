using System.ComponentModel;
using System.Diagnostics;
using System.Xml.Linq;

namespace Fernwick;

/// <summary>Shows a notification of the operating system.</summary>
public static class DesktopNotification
{
    /// <summary>Windows shows notifications only of programs that it knows by name.
    /// The texts are passed as environment variables, so that nothing in them is run as a command.</summary>
    const string Toast = """
        $who = 'HKCU:\Software\Classes\AppUserModelId\FernwickFair'
        if (!(Test-Path $who)) { New-Item $who -Force | Out-Null }
        Set-ItemProperty $who DisplayName $env:TOAST_GAME
        Set-ItemProperty $who IconUri $env:TOAST_ICON
        [Windows.UI.Notifications.ToastNotificationManager, Windows.UI.Notifications, ContentType = WindowsRuntime] | Out-Null
        [Windows.UI.Notifications.ToastNotification, Windows.UI.Notifications, ContentType = WindowsRuntime] | Out-Null
        [Windows.Data.Xml.Dom.XmlDocument, Windows.Data.Xml.Dom.XmlDocument, ContentType = WindowsRuntime] | Out-Null
        $words = New-Object Windows.Data.Xml.Dom.XmlDocument
        $words.LoadXml($env:TOAST_WORDS)
        $toast = [Windows.UI.Notifications.ToastNotification]::new($words)
        $toast.Group = $env:TOAST_CHANNEL
        [Windows.UI.Notifications.ToastNotificationManager]::CreateToastNotifier('FernwickFair').Show($toast)
        """;

    /// <summary>Can be called on any thread.</summary>
    public static void Show(string game, string channel, string title, string text)
    {
        string[] command =
            OperatingSystem.IsWindows() ? ["powershell.exe", "-NoProfile", "-NonInteractive", "-Command", Toast]
            : OperatingSystem.IsMacOS() ? ["osascript", "-e", "on run texts", "-e",
                "display notification (item 3 of texts) with title (item 1 of texts) subtitle (item 2 of texts)", "-e", "end run",
                game, title == game ? "" : title, text]
            : ["notify-send", $"--app-name={game}", $"--category={channel}", "--", title, text];
        var start = new ProcessStartInfo(command[0], command[1..]) { CreateNoWindow = true };
        if (OperatingSystem.IsWindows())
        {
            start.Environment["TOAST_GAME"] = game;
            start.Environment["TOAST_ICON"] = Path.Combine(AppContext.BaseDirectory, "fernwick-fair.png");
            start.Environment["TOAST_CHANNEL"] = channel;
            start.Environment["TOAST_WORDS"] = $"{MakeToast(title, text)}";
        }
        try
        {
            using var process = Process.Start(start);
        }
        catch (Win32Exception e)
        {
            Log.Info("Notification", $"This desktop shows none: {e.Message}");
        }
    }

    static XElement MakeToast(string title, string text) => new("toast", new XElement("visual",
        new XElement("binding", new XAttribute("template", "ToastGeneric"), new XElement("text", title), new XElement("text", text))));
}
