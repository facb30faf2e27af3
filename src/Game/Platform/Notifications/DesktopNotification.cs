using System.ComponentModel;
using System.Diagnostics;

namespace Fernwick;

/// A few words that the desktop shows above everything else.
public static class DesktopNotification
{
    /// Windows wants to know first who speaks. The words come from the environment: there nothing in them is taken for a command.
    const string Toast = """
        $who = 'HKCU:\Software\Classes\AppUserModelId\FernwickFair'
        if (!(Test-Path $who)) { New-Item $who -Force | Out-Null }
        Set-ItemProperty $who DisplayName $env:TOAST_GAME
        $manager = [Windows.UI.Notifications.ToastNotificationManager, Windows.UI.Notifications, ContentType = WindowsRuntime]
        $toast = $manager::GetTemplateContent([Windows.UI.Notifications.ToastTemplateType, Windows.UI.Notifications, ContentType = WindowsRuntime]::ToastText02)
        $lines = $toast.GetElementsByTagName('text')
        $lines.Item(0).AppendChild($toast.CreateTextNode($env:TOAST_TITLE)) | Out-Null
        $lines.Item(1).AppendChild($toast.CreateTextNode($env:TOAST_TEXT)) | Out-Null
        $manager::CreateToastNotifier('FernwickFair').Show([Windows.UI.Notifications.ToastNotification, Windows.UI.Notifications, ContentType = WindowsRuntime]::new($toast))
        """;

    /// From any thread.
    public static void Show(string game, string title, string text)
    {
        string[] command =
            OperatingSystem.IsWindows() ? ["powershell.exe", "-NoProfile", "-NonInteractive", "-Command", Toast]
            : OperatingSystem.IsMacOS() ? ["osascript", "-e", "on run texts", "-e",
                "display notification (item 3 of texts) with title (item 1 of texts) subtitle (item 2 of texts)", "-e", "end run",
                game, title == game ? "" : title, text]
            : ["notify-send", $"--app-name={game}", "--", title, text];
        var start = new ProcessStartInfo(command[0], command[1..]) { CreateNoWindow = true };
        (start.Environment["TOAST_GAME"], start.Environment["TOAST_TITLE"], start.Environment["TOAST_TEXT"]) = (game, title, text);
        try
        {
            using var process = Process.Start(start);
        }
        catch (Win32Exception e)
        {
            Log.Info("Notification", $"This desktop shows none: {e.Message}");
        }
    }
}
