using System.Reflection;

namespace Engine;

/// The folder of everything authored. A resource path is a file's path in it without the ending.
public static class Content
{
    /// Where a release keeps its files: beside the program, or where macOS wants all but programs.
    public static string Installation { get; } = FindInstallation();

    static readonly string beside = Path.Combine(Installation, "content");

    public static string Folder { get; } = FindFolder();

    /// The folder is the one that people edit, not a release's copy.
    public static bool IsEdited => Folder != beside;

    public static string FileOf(string relativePath) => Path.Combine(Folder, relativePath);

    static string FindInstallation()
    {
        var resources = Path.GetFullPath(Path.Combine(AppContext.BaseDirectory, "../Resources"));
        return Directory.Exists(Path.Combine(resources, "content")) ? resources : AppContext.BaseDirectory;
    }

    /// Beside the program in a release; where it is edited in a development build.
    static string FindFolder()
    {
        if (Directory.Exists(beside)) return beside;
        return typeof(Content).Assembly.GetCustomAttributes<AssemblyMetadataAttribute>().FirstOrDefault(a => a.Key == "ContentFolder")?.Value
            ?? beside;
    }
}
