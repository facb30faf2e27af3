using Fernwick;

namespace Game.Tests;

public sealed class LogFolderTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("logs").FullName;

    public void Dispose() => Directory.Delete(folder, true);

    /// Where the disk is full, or the game was killed meanwhile.
    [Fact]
    public void What_could_not_be_written_takes_no_room()
    {
        var logs = new LogFolder(folder);
        var place = Directory.CreateDirectory(Path.Combine(folder, "first.gz"));
        Assert.ThrowsAny<SystemException>(() => logs.Write("first", "{}"u8));
        place.Delete();
        var (half, writing) = (Path.Combine(folder, "second.new"), Path.Combine(folder, "third.new"));
        File.WriteAllText(half, "x");
        File.SetLastWriteTimeUtc(half, DateTime.UtcNow.AddHours(-2));
        File.WriteAllText(writing, "x");
        logs.RestoreTempFiles();
        Assert.Equal([writing], Directory.GetFiles(folder));
    }
}
