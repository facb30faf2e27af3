using Fernwick;

namespace Game.Tests;

public sealed class FileSaveTests : IDisposable
{
    const string Cache = CustomLocalSaveManager.Path.WorldRankingDataPath;

    readonly string _folder = Directory.CreateTempSubdirectory("saves").FullName;
    readonly World _world = new(1);
    readonly CustomLocalSaveManager _saves;

    public FileSaveTests() => _saves = new Node(_world).Add(new CustomLocalSaveManager(_folder));

    public void Dispose()
    {
        _world.Dispose();
        Patience.Delete(_folder);
    }

    /// <summary>Steps the world until the file holds this `sessionCount`.</summary>
    void Await(int session) => Patience.Until(() => Read()?.sessionCount == session, Step);

    void Step() => _world.Step(1 / 60f);

    PlayerNotes? Read() => _saves.GetObject<PlayerNotes>(Cache);

    [Fact]
    public void Only_the_newest_of_many_saves_stays()
    {
        Assert.Null(Read());
        for (var i = 1; i <= 9; i++) _saves.ThreadSetObject(Cache, new PlayerNotes { sessionCount = i });
        Await(9);
        Assert.DoesNotContain('{', File.ReadAllText(_folder + Cache));
    }

    [Fact]
    public void A_damaged_file_gives_way_to_the_version_before()
    {
        _saves.ThreadSetObject(Cache, new PlayerNotes { sessionCount = 1 });
        Await(1);
        _saves.ThreadSetObject(Cache, new PlayerNotes { sessionCount = 2 });
        Await(2);
        File.WriteAllText(_folder + Cache, File.ReadAllText(_folder + Cache)[..30]);
        Assert.Equal(1, Read()!.sessionCount);
        File.Delete(_folder + Cache);
        Assert.Equal(1, Read()!.sessionCount);
    }

    [Fact]
    public void A_failed_save_is_reported_and_the_next_one_works()
    {
        Directory.CreateDirectory(_folder + Cache + ".new");
        using (var errors = new Errors())
        {
            _saves.ThreadSetObject(Cache, new PlayerNotes { sessionCount = 1 });
            Patience.Until(() => errors.Messages.Count > 0, Step);
        }
        Directory.Delete(_folder + Cache + ".new");
        _saves.ThreadSetObject(Cache, new PlayerNotes { sessionCount = 2 });
        Await(2);
    }
}
