using System.ComponentModel;
using System.Diagnostics;

namespace Fernwick;

/// A few words that the desktop shows above everything else.
public static class DesktopNotification
{
    /// Windows shows those of installed programs only.
    public static bool IsOffered => !OperatingSystem.IsWindows();

    /// From any thread.
    public static void Show(string title, string text)
    {
        string[] command = OperatingSystem.IsMacOS()
            ? ["osascript", "-e", "on run texts", "-e", "display notification (item 2 of texts) with title (item 1 of texts)", "-e", "end run", title,
            text]
            : ["notify-send", $"--app-name={title}", "--", title, text];
        try
        {
            using var process = Process.Start(new ProcessStartInfo(command[0], command[1..]));
        }
        catch (Win32Exception e)
        {
            Log.Info("Notification", $"This desktop shows none: {e.Message}");
        }
    }
}
