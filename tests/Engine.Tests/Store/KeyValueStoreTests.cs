using System.Diagnostics;

namespace Engine.Tests.Store;

public class KeyValueStoreTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("store").FullName;

    public void Dispose() => Directory.Delete(folder, true);

    KeyValueStore Open() => new(folder);

    [Fact]
    public void Values_of_each_kind_outlive_the_process()
    {
        using (var store = Open())
        {
            store.Set("text", "Grüße, ein Körbchen");
            store.Set("number", -7);
            store.Set("part", 0.25f);
            store.Set("gone", 1);
            store.Delete("gone");
        }
        using var again = Open();
        Assert.Equal("Grüße, ein Körbchen", again.GetText("text"));
        Assert.Equal(-7, again.GetInt("number"));
        Assert.Equal(0.25f, again.GetFloat("part"));
        Assert.False(again.Has("gone"));
        Assert.Equal(3, again.GetInt("gone", 3));
        Assert.Equal("", again.GetText("number"));
        again.DeleteAll();
        Assert.False(again.Has("text"));
    }

    [Fact]
    public void A_group_of_writes_is_kept_whole_or_not_at_all()
    {
        using var store = Open();
        store.Set("coins", 10);
        Assert.Throws<InvalidOperationException>(() => store.Together(() =>
        {
            store.Set("coins", 0);
            Assert.Equal(0, store.GetInt("coins"));
            throw new InvalidOperationException();
        }));
        Assert.Equal(10, store.GetInt("coins"));
        Assert.True(store.Together(() => store.Set("coins", 5)));
        Assert.Equal(5, store.GetInt("coins"));
    }

    [Fact]
    public void A_damaged_file_is_kept_aside_and_the_last_good_copy_goes_on()
    {
        using (var store = Open()) store.Set("level", 12);
        using (var store = Open()) store.Set("level", 13);
        var bytes = File.ReadAllBytes(Path.Combine(folder, "store.db"));
        new Random(1).NextBytes(bytes.AsSpan(0, bytes.Length / 2));
        File.WriteAllBytes(Path.Combine(folder, "store.db"), bytes);

        using var repaired = Open();
        Assert.Equal(12, repaired.GetInt("level"));
        Assert.Equal(StoreState.Kept, repaired.State);
        Assert.Equal(bytes, File.ReadAllBytes(repaired.DamagedFile!));
        Assert.Contains("damaged", repaired.Problem);
    }

    [Fact]
    public void A_second_copy_of_the_game_changes_nothing()
    {
        using var first = Open();
        first.Set("level", 12);
        using (var second = Open())
        {
            Assert.Equal(StoreState.InUse, second.State);
            second.Set("level", 1);
        }
        Assert.Equal(12, first.GetInt("level"));
    }

    [Fact]
    public void Without_a_folder_to_write_to_the_game_plays_on()
    {
        var file = Path.Combine(folder, "file");
        File.WriteAllText(file, "");
        using var store = new KeyValueStore(Path.Combine(file, "data"));
        Assert.Equal(StoreState.OnlyInMemory, store.State);
        Assert.NotEqual("", store.Problem);
        Assert.True(store.Set("level", 2));
        Assert.Equal(2, store.GetInt("level"));
    }

    /// FERNWICK_KILLS asks for more of them.
    [Fact]
    public void A_killed_process_leaves_its_last_confirmed_state()
    {
        var kills = int.TryParse(Environment.GetEnvironmentVariable("FERNWICK_KILLS"), out var wanted) ? wanted : 12;
        var random = new Random(5);
        for (var i = 0; i < kills; i++)
        {
            var confirmed = 0;
            using (var writer = Process.Start(new ProcessStartInfo("dotnet", [Path.Combine(AppContext.BaseDirectory, "StoreWriter.dll"), folder]) { RedirectStandardOutput = true })!)
            {
                var writes = random.Next(1, 400);
                for (var n = 0; n < writes; n++) confirmed = int.Parse(writer.StandardOutput.ReadLine()!);
                writer.Kill();
                while (writer.StandardOutput.ReadLine() is { } rest) if (int.TryParse(rest, out var number)) confirmed = number;
                writer.WaitForExit();
            }
            using var store = Open();
            var first = store.GetInt("first");
            Assert.Equal(StoreState.Kept, store.State);
            Assert.Null(store.DamagedFile);
            Assert.InRange(first, confirmed, confirmed + 1);
            Assert.Equal(first, store.GetInt("last"));
            Assert.Equal(1000 + first % 50_000, store.GetText("text").Length);
        }
    }
}
