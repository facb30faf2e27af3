using System.Text.RegularExpressions;

namespace Engine.Tests.Store;

public sealed class DataFolderTests : IDisposable
{
    readonly string _folder = Directory.CreateTempSubdirectory("data").FullName;

    public void Dispose() => Directory.Delete(_folder, true);

    [Fact]
    public void No_other_user_can_open_the_players_data()
    {
        const string Place = "XDG_DATA_HOME";
        if (!OperatingSystem.IsLinux()) return;
        var before = Environment.GetEnvironmentVariable(Place);
        Environment.SetEnvironmentVariable(Place, _folder);
        string[] folders = [DataFolder.Find("fair", null), DataFolder.Find("fair", Path.Combine(_folder, "chosen"))];
        Environment.SetEnvironmentVariable(Place, before);
        foreach (var folder in folders)
        {
            new KeyValueStore(folder).Dispose();
            Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute, File.GetUnixFileMode(folder));
        }
    }

    [Theory]
    [InlineData("Pictures")]
    [InlineData("Pictures/2026")]
    public void Files_behind_a_link_are_not_deleted(string link)
    {
        if (OperatingSystem.IsWindows()) return;    // On Windows, only administrators may make links.
        var file = Path.Combine(Directory.CreateDirectory(Path.Combine(_folder, "own")).FullName, "Island_2.jpg");
        File.WriteAllText(file, "x");
        var path = Path.Combine(_folder, link);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        Directory.CreateSymbolicLink(path, Path.GetDirectoryName(file)!);
        DataFolder.DeleteTree(Path.Combine(_folder, "Pictures"), new Regex("Island"));
        Assert.True(File.Exists(file));
    }

    [Fact]
    public void A_file_that_cannot_be_deleted_is_left()
    {
        // Not even administrators can delete this one.
        if (OperatingSystem.IsLinux()) DataFolder.DeleteFiles("/proc/self", new Regex("^comm$"));
    }
}
