using System.Runtime.InteropServices;
using System.Text;
using SDL;
using static SDL.SDL3;

namespace Engine;

/// <summary>Messages outside of the window. They need neither a window nor a game that works.</summary>
public sealed unsafe partial class Window
{
    /// <summary>Shows the text in a message box of the desktop, and waits until it is closed.</summary>
    public static void Tell(string title, string text)
    {
        // SDL's message box crashes on a Linux without this library. The log has the text, too.
        if (OperatingSystem.IsLinux() && !NativeLibrary.TryLoad("libXrandr.so.2", out _)) return;
        const int Columns = 80;
        // Break the lines: the box grows as wide as the longest one.
        var (lines, column) = (new StringBuilder(), 0);
        foreach (var word in text.Split(' '))
        {
            column = word.Contains('\n') ? word.Length - word.LastIndexOf('\n') : column + word.Length + 1;
            if (lines.Length > 0) lines.Append(column > Columns ? '\n' : ' ');
            if (column > Columns) column = word.Length;
            lines.Append(word);
        }
        try
        {
            SDL_ShowSimpleMessageBox(SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, title, $"{lines}", null);
        }
        catch (DllNotFoundException)
        {
            // The program was started without its libraries, such as from within a packed folder. Windows has a message box of its own. On other
            // systems, the text is only in the log.
            const uint Error = 0x10;
            if (OperatingSystem.IsWindows()) MessageBox(0, text, title, Error);
        }
    }

    /// <summary>Writes the text to the console where the program was started. On Windows without a console, shows it in a box.</summary>
    public static void Answer(string title, string text, bool isError)
    {
        if (OperatingSystem.IsWindows() && !HasOutput(isError))
        {
            if (!AttachConsole(ParentProcess))
            {
                Tell(title, text);
                return;
            }
            // The console has not waited for the program, and shows its prompt already.
            text = $"\n{text}\n";
        }
        (isError ? Console.Error : Console.Out).WriteLine(text);
    }

    // ---- the console of the program that started this one: on Windows, a program with a window has none of its own

    const uint ParentProcess = uint.MaxValue;

    static bool HasOutput(bool isError) => GetFileType(GetStdHandle(isError ? -12 : -11)) != 0;

    [LibraryImport("kernel32")]
    private static partial nint GetStdHandle(int which);

    [LibraryImport("kernel32")]
    private static partial uint GetFileType(nint handle);

    [LibraryImport("kernel32")]
    [return: MarshalAs(UnmanagedType.Bool)]
    private static partial bool AttachConsole(uint process);

    [LibraryImport("user32", EntryPoint = "MessageBoxW", StringMarshalling = StringMarshalling.Utf16)]
    private static partial int MessageBox(nint owner, string text, string title, uint kind);
}
