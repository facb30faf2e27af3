using System.Reflection;

namespace Engine;

/// <summary>The folder `content` with all authored files. A resource path is the path of a file in it, without the ending.</summary>
public static class Content
{
    /// <summary>Folder with the files of a release: that of the program, or `Resources` in a macOS app.</summary>
    public static string Installation { get; } = FindInstallation();

    static readonly string _releaseFolder = Path.Combine(Installation, "content");

    public static string Folder { get; } = FindFolder();

    /// <summary>True if `Folder` is the one that developers edit, not the copy in a release.</summary>
    public static bool IsForDevelopers => Folder != _releaseFolder;

    public static string FileOf(string relativePath) => Path.Combine(Folder, relativePath);

    static string FindInstallation()
    {
        var resources = Path.GetFullPath(Path.Combine(AppContext.BaseDirectory, "../Resources"));
        return Directory.Exists(Path.Combine(resources, "content")) ? resources : AppContext.BaseDirectory;
    }

    /// <summary>Returns the folder beside the program in a release, or the project's own one in a development build.</summary>
    static string FindFolder()
    {
        if (Directory.Exists(_releaseFolder)) return _releaseFolder;
        return typeof(Content).Assembly.GetCustomAttributes<AssemblyMetadataAttribute>().FirstOrDefault(a => a.Key == "ContentFolder")?.Value
            ?? _releaseFolder;
    }
}
