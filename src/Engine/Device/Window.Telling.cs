using System.Runtime.InteropServices;
using System.Text;
using SDL;
using static SDL.SDL3;

namespace Engine;

/// What is said outside of the window. That needs none, nor a sound game.
public sealed unsafe partial class Window
{
    /// In a box of the desktop's own. Waits until it was read.
    public static void Tell(string title, string text)
    {
        const int Columns = 80;
        // The box grows as wide as its longest line.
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
            // Somebody has started the program alone, such as from within a packed folder. Elsewhere the log must do.
            const uint Error = 0x10;
            if (OperatingSystem.IsWindows()) MessageBox(0, text, title, Error);
        }
    }

    /// Where the program was started: in a console, else in a box.
    public static void Answer(string title, string text, bool isError)
    {
        if (OperatingSystem.IsWindows() && !HasOutput(isError))
        {
            if (!AttachConsole(ParentProcess))
            {
                Tell(title, text);
                return;
            }
            // The console has not waited, and asks for the next command already.
            text = $"\n{text}\n";
        }
        (isError ? Console.Error : Console.Out).WriteLine(text);
    }

    // ---- Windows gives a program with a window no console, until it asks for that of its parent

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
