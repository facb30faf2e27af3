using System.Reflection;

namespace Engine;

/// The folder of everything authored. A resource path is a file's path in it without the ending.
public static class Content
{
    public static string Folder { get; } = FindFolder();

    public static string FileOf(string relativePath) => Path.Combine(Folder, relativePath);

    /// Beside the program in a release; where it is edited in a development build.
    static string FindFolder()
    {
        var beside = Path.Combine(AppContext.BaseDirectory, "content");
        if (Directory.Exists(beside)) return beside;
        return typeof(Content).Assembly.GetCustomAttributes<AssemblyMetadataAttribute>().FirstOrDefault(a => a.Key == "ContentFolder")?.Value ?? beside;
    }
}
