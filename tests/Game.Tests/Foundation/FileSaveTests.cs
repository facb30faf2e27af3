using Fernwick;

namespace Game.Tests;

public sealed class FileSaveTests : IDisposable
{
    const string Cache = CustomLocalSaveManager.Path.WORLDRANKINGDATA_PATH;

    readonly string folder = Directory.CreateTempSubdirectory("saves").FullName;
    readonly World world = new(1);
    readonly CustomLocalSaveManager saves;

    public FileSaveTests() => saves = new Node(world).Add(new CustomLocalSaveManager(folder));

    public void Dispose()
    {
        world.Dispose();
        Patience.Delete(folder);
    }

    /// Steps the world until the file holds this session.
    void Await(int session) => Patience.Until(() => Read()?.sessionCount == session, Step);

    void Step() => world.Step(1 / 60f);

    PlayerNotes? Read() => saves.GetObject<PlayerNotes>(Cache);

    [Fact]
    public void Only_the_newest_of_many_saves_stays()
    {
        Assert.Null(Read());
        for (var i = 1; i <= 9; i++) saves.ThreadSetObject(Cache, new PlayerNotes { sessionCount = i });
        Await(9);
        Assert.DoesNotContain('{', File.ReadAllText(folder + Cache));
    }

    [Fact]
    public void A_damaged_file_gives_way_to_the_version_before()
    {
        saves.ThreadSetObject(Cache, new PlayerNotes { sessionCount = 1 });
        Await(1);
        saves.ThreadSetObject(Cache, new PlayerNotes { sessionCount = 2 });
        Await(2);
        File.WriteAllText(folder + Cache, File.ReadAllText(folder + Cache)[..30]);
        Assert.Equal(1, Read()!.sessionCount);
        File.Delete(folder + Cache);
        Assert.Equal(1, Read()!.sessionCount);
    }

    [Fact]
    public void A_failed_save_is_reported_and_the_next_one_works()
    {
        Directory.CreateDirectory(folder + Cache + ".new");
        using (var errors = new Errors())
        {
            saves.ThreadSetObject(Cache, new PlayerNotes { sessionCount = 1 });
            Patience.Until(() => errors.Messages.Count > 0, Step);
        }
        Directory.Delete(folder + Cache + ".new");
        saves.ThreadSetObject(Cache, new PlayerNotes { sessionCount = 2 });
        Await(2);
    }
}
