using System.Diagnostics;

namespace Engine.Tests.Store;

public class KeyValueStoreTests : IDisposable
{
    readonly string _folder = Directory.CreateTempSubdirectory("store").FullName;

    public void Dispose() => Directory.Delete(_folder, true);

    KeyValueStore Open() => new(_folder);

    [Fact]
    public void Values_of_each_type_are_loaded_again()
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
    public void A_group_of_writes_is_saved_together_or_undone()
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
    public void A_damaged_file_is_renamed_and_replaced_by_the_copy()
    {
        using (var store = Open())
        {
            store.Set("level", 12);
            store.Maintain();
            store.Maintain();
            store.Set("level", 13);
        }
        var bytes = Damage();
        using (var repaired = Open())
        {
            Assert.Equal(12, repaired.GetInt("level"));
            Assert.Equal(StoreState.Kept, repaired.State);
            Assert.Equal(bytes, File.ReadAllBytes(repaired.Repair!.DamagedFile!));
            Assert.Contains("damaged", repaired.Problem);
        }
        Damage();
        File.Delete(Path.Combine(_folder, "store.copy.db"));
        using var afresh = Open();
        Assert.False(afresh.Has("level"));
        Assert.True(afresh.Set("level", 1));
        Assert.Equal(2, Directory.GetFiles(_folder, "damaged-*.db").Length);
        // Leave a file as an interrupted repair does.
        File.WriteAllText(Path.Combine(_folder, "store.db.new"), "level 12");
        Assert.True(afresh.DeleteAll());
        Assert.Equal([Path.Combine(_folder, "store.db"), Path.Combine(_folder, "store.db-wal")], Directory.GetFiles(_folder).Order());
    }

    [Theory]
    [InlineData("key TEXT")]
    [InlineData("value, sum")]
    [InlineData("entries (")]
    public void A_wrong_letter_in_the_names_of_the_table_counts_as_damage(string names)
    {
        using (var store = Open())
        {
            store.Set("level", 12);
            store.Maintain();
            store.Maintain();
        }
        var file = Path.Combine(_folder, "store.db");
        var bytes = File.ReadAllBytes(file);
        bytes[bytes.AsSpan().IndexOf(System.Text.Encoding.UTF8.GetBytes(names))]++;
        File.WriteAllBytes(file, bytes);
        using var repaired = Open();
        Assert.Equal((12, StoreState.Kept), (repaired.GetInt("level"), repaired.State));
        Assert.True(repaired.Set("level", 13));
    }

    [Fact]
    public void A_database_of_another_program_stays_as_it_is()
    {
        var (file, away) = (Path.Combine(_folder, "store.db"), Path.Combine(_folder, "away"));
        using (var store = Open()) store.File!.Run("CREATE TABLE roofs (key TEXT PRIMARY KEY, slates INTEGER); DROP TABLE entries");
        var bytes = File.ReadAllBytes(file);
        using var refused = Open();
        Assert.Equal((false, StoreState.OnlyInMemory, null), (refused.Set("level", 12), refused.State, refused.Repair));
        refused.DeleteAll();
        refused.Set("level", 13);
        Assert.Equal(StoreState.OnlyInMemory, refused.TryAgain());
        Assert.Equal(bytes, File.ReadAllBytes(file));

        File.Move(file, away);
        Assert.Equal((StoreState.Kept, 13), (refused.TryAgain(), refused.GetInt("level")));
        Assert.Equal([away], Directory.GetFiles(_folder).Except(Directory.GetFiles(_folder, "store.*")));
    }

    /// <summary>The game has a copy of its store, so a file without the game's table can only be a badly damaged one.</summary>
    [Fact]
    public void A_file_with_other_tables_gives_way_to_the_copy()
    {
        using (var store = Open())
        {
            store.Set("level", 12);
            store.Maintain();
            store.Maintain();
            store.File!.Run("CREATE TABLE roofs (slates INTEGER); DROP TABLE entries");
        }
        using var repaired = Open();
        Assert.Equal((12, StoreState.Kept, true), (repaired.GetInt("level"), repaired.State, File.Exists(repaired.Repair?.DamagedFile)));
    }

    /// <summary>The values of a new player are only in the log until it is first moved into the database file.</summary>
    [Fact]
    public void A_new_players_lost_log_is_replaced_by_the_copy()
    {
        using var store = Open();
        store.Set("level", 12);
        store.Maintain();
        using var next = Killed(_folder, File.Delete);
        Assert.Equal((12, true), (next.GetInt("level"), next.Repair?.CopyTime is not null));
    }

    /// <summary>The game may take so long to end that a copy without values is written.</summary>
    [Fact]
    public void A_file_without_values_is_not_damaged_if_all_were_deleted()
    {
        using (var store = Open())
        {
            store.Set("level", 12);
            store.DeleteAll();
            store.Maintain();
        }
        using var next = Open();
        Assert.Equal((null, ""), (next.Repair, next.Problem));
    }

    /// <summary>The damage is that of a failing disk, a bad cable or a curious player.</summary>
    [Fact]
    public void Any_damage_leaves_either_the_last_state_or_the_copy()
    {
        using (var store = Open())
        {
            for (var i = 0; i < 40; i++) store.Set($"record {i}", $"{new string((char)('a' + i % 26), 100 * i)}");
            store.Set("state", "copied");
            store.Maintain();
            store.Maintain();
            store.Together(() =>
            {
                store.Delete("record 3");
                store.Set("record 5", "changed");
                store.Set("state", "last");
            });
        }
        var (file, copy) = (File.ReadAllBytes(Path.Combine(_folder, "store.db")), File.ReadAllBytes(Path.Combine(_folder, "store.copy.db")));
        Malice.Many(300, seed =>
        {
            var random = new Random(seed);
            var place = Directory.CreateDirectory(Path.Combine(_folder, $"{seed}")).FullName;
            File.WriteAllBytes(Path.Combine(place, "store.db"), Damaged(file, random));
            File.WriteAllBytes(Path.Combine(place, "store.copy.db"), copy);
            using (var store = new KeyValueStore(place))
            {
                var state = store.GetText("state");
                Assert.True(state is "last" or "copied", $"Damage {seed}: the state is '{state}'. {store.Problem}");
                var isLast = state == "last";
                Assert.Equal((isLast, isLast), (store.Problem == "", store.Repair is null));
                Assert.Equal((!isLast, isLast ? "changed" : new string('f', 500)), (store.Has("record 3"), store.GetText("record 5")));
                for (var i = 6; i < 40; i++) Assert.Equal(new string((char)('a' + i % 26), 100 * i), store.GetText($"record {i}"));
                Assert.True(store.Set("state", "next"));
            }
            Directory.Delete(place, true);
        });
    }

    /// <summary>The copy is missing or has the same damage.</summary>
    [Fact]
    public void Without_a_good_copy_readable_values_are_recovered()
    {
        using (var store = Open()) for (var i = 0; i < 40; i++) store.Set($"record {i}", TextOf(i));
        var file = File.ReadAllBytes(Path.Combine(_folder, "store.db"));
        var (starts, read) = (Malice.Times(200), 0);
        Malice.Many(200, seed =>
        {
            var random = new Random(seed);
            var place = Directory.CreateDirectory(Path.Combine(_folder, $"{seed}")).FullName;
            var bytes = Damaged(file, random);
            File.WriteAllBytes(Path.Combine(place, "store.db"), bytes);
            if (seed % 2 == 0) File.WriteAllBytes(Path.Combine(place, "store.copy.db"), bytes);
            if (seed % 3 == 0) File.WriteAllBytes(Path.Combine(place, "store.db-wal"), bytes[..Math.Min(bytes.Length, 5000)]);
            using (var store = new KeyValueStore(place))
            {
                var sound = Enumerable.Range(0, 40).Count(i => store.GetText($"record {i}") == TextOf(i));
                Interlocked.Add(ref read, sound);
                Assert.Equal(StoreState.Kept, store.State);
                Assert.True(store.Repair is not null || sound == 40, $"Damage {seed} passed unnoticed, with {sound} sound records.");
                Assert.InRange(Directory.GetFiles(place).Length, 1, 7);
                Assert.True(store.Set("record 0", "next"));
            }
            using (var again = new KeyValueStore(place)) Assert.Equal((null, "next"), (again.Repair, again.GetText("record 0")));
            Directory.Delete(place, true);
        });
        Assert.InRange(read, starts * 20, starts * 40);

        static string TextOf(int i) => new((char)('a' + i % 26), 100 * i);
    }

    [Fact]
    public void The_copy_is_written_even_if_the_file_cannot_grow()
    {
        using (var store = Open())
        {
            store.Set("level", "12");
            // Leave the file as after a kill while it reserved space, and don't let it grow any more.
            store.File!.Run("INSERT INTO entries (key, value) VALUES ('', zeroblob(262144)); PRAGMA max_page_count = 1");
            store.Maintain();
        }
        using (var store = Open())
        {
            // Keep the copy until the loaded values are checked.
            store.MakesCopies = false;
            store.Set("level", "13");
            store.Maintain();
            Assert.Equal("12", store.ReadCopy("level"));
            store.MakesCopies = true;
            store.Maintain();
            store.Maintain();
            Assert.Equal("13", store.ReadCopy("level"));
        }
    }

    static byte[] Damaged(byte[] file, Random random)
    {
        var bytes = file.ToArray();
        var (start, length) = (random.Next(bytes.Length), 1 << random.Next(14));
        var part = bytes.AsSpan(start, Math.Min(length, bytes.Length - start));
        switch (random.Next(5))
        {
            case 0: part[0] ^= (byte)(1 << random.Next(8)); break;
            case 1: random.NextBytes(part); break;
            case 2: part.Clear(); break;
            case 3: return bytes[..start];
            default: bytes.AsSpan(random.Next(bytes.Length - part.Length), part.Length).CopyTo(part); break;
        }
        return bytes;
    }

    [Fact]
    public async Task DeleteAll_also_deletes_a_copy_in_progress()
    {
        for (var i = 0; i < 20; i++)
        {
            using var store = Open();
            store.Set("name", new string('x', 400_000));
            var maintenance = Task.Run(store.Maintain);
            await Task.Delay(i % 5);
            store.DeleteAll();
            await maintenance;
            Assert.Empty(StoreFile.ReadCopy(_folder));
        }
    }

    [Fact]
    public void A_file_damaged_during_play_is_replaced_from_memory()
    {
        using (var store = Open())
        {
            for (var i = 0; i < 100; i++) store.Set($"record {i}", new string('x', 3000));
            store.Maintain();
            store.Maintain();
            Damage();
            store.File!.Run("PRAGMA shrink_memory");
            store.DeleteAll();
            Assert.Equal(StoreState.OnlyInMemory, store.State);
            // A folder with the name of the new file keeps it from being written.
            var obstacle = Directory.CreateDirectory(Path.Combine(_folder, "store.db.new"));
            store.Maintain();
            Assert.False(store.Set("level", 12));
            obstacle.Delete();
            store.Maintain();
            Assert.Equal(StoreState.Kept, store.State);
        }
        Assert.Single(Directory.GetFiles(_folder, "damaged-*.db"));
        using var again = Open();
        Assert.Equal((12, false), (again.GetInt("level"), again.Has("record 5")));
    }

    [Theory]
    [InlineData(false, "*")]
    [InlineData(true, "*")]
    [InlineData(true, "store.db-wal")]
    public void Files_deleted_during_play_are_written_again(bool playsOn, string names)
    {
        if (OperatingSystem.IsWindows()) return;
        using (var store = Open())
        {
            store.Set("coins", 300);
            store.Maintain();
            store.Maintain();
            foreach (var file in Directory.GetFiles(_folder, names)) File.Delete(file);
            if (names == "*") Directory.Delete(_folder);
            store.Set("level", 12);
            if (playsOn)
            {
                store.Maintain();
                var file = store.File;
                store.Set("level", 13);
                store.Maintain();
                Assert.Same(file, store.File);
                Assert.Equal(13, Killed(_folder).GetInt("level"));
            }
        }
        using var again = Open();
        Assert.Equal((300, playsOn ? 13 : 12, null), (again.GetInt("coins"), again.GetInt("level"), again.Repair));
    }

    /// <summary>Opens a copy of the folder, as it is left if the game is killed now.</summary>
    KeyValueStore Killed(string from, Action<string>? harm = null)
    {
        var after = Directory.CreateDirectory(Path.Combine(_folder, $"after {Guid.NewGuid()}")).FullName;
        // Copy the database last: the log may be moved into it meanwhile.
        foreach (var file in Directory.GetFiles(from).OrderDescending(StringComparer.Ordinal))
            File.Copy(file, Path.Combine(after, Path.GetFileName(file)));
        harm?.Invoke(Path.Combine(after, "store.db-wal"));
        return new(after);
    }

    [Fact]
    public void Writes_lost_in_a_damaged_log_are_reported()
    {
        using var store = Open();
        store.Set("level", 12);
        store.Maintain();
        store.Maintain();
        store.Set("level", 13);
        // The loss of the last second is not reported.
        Assert.Equal((12, null), Find(File.Delete));
        store.Maintain();
        Assert.Equal((13, null), Find(static _ => { }));
        foreach (var harm in (Action<string>[])[File.Delete, Cut, Flip])
        {
            var (level, repair) = Find(harm);
            Assert.Equal((12, true, null), (level, repair!.LacksEnd, repair.DamagedFile));
        }
        // The log is moved into the file even if writes never pause.
        store.CheckpointPeriod = TimeSpan.Zero;
        store.Set("level", 14);
        store.Maintain();
        Assert.Equal((14, null), Find(File.Delete));

        (int, StoreRepair?) Find(Action<string> harm)
        {
            using var next = Killed(_folder, harm);
            return (next.GetInt("level"), next.Repair);
        }
        static void Cut(string log) => File.WriteAllBytes(log, File.ReadAllBytes(log)[..100]);
        static void Flip(string log)
        {
            var bytes = File.ReadAllBytes(log);
            bytes[60] ^= 4;
            File.WriteAllBytes(log, bytes);
        }
    }

    [Fact]
    public void Only_the_latest_damaged_files_are_kept()
    {
        for (var i = 0; i < 7; i++)
        {
            using (var store = Open()) store.Set("level", i);
            Damage();
        }
        using var last = Open();
        Assert.Equal(4, Directory.GetFiles(_folder, "damaged-*").Length);
        Assert.Contains(last.Repair!.DamagedFile, Directory.GetFiles(_folder, "damaged-*"));
    }

    [Fact]
    public void A_repair_during_play_ignores_the_older_copy()
    {
        using (var store = Open())
        {
            store.Set("level", 12);
            store.Maintain();
        }
        Damage();
        StoreFile.Open(_folder, [], out _, known: new() { ["level"] = 13 }).Dispose();
        using var again = Open();
        Assert.Equal((null, 13, "12"), (again.Repair, again.GetInt("level"), $"{StoreFile.ReadCopy(_folder)["level"]}"));
    }

    byte[] Damage()
    {
        var file = Path.Combine(_folder, "store.db");
        var bytes = File.ReadAllBytes(file);
        new Random(1).NextBytes(bytes.AsSpan(0, bytes.Length / 2));
        File.WriteAllBytes(file, bytes);
        return bytes;
    }

    [Fact]
    public void A_second_copy_of_the_game_cannot_write()
    {
        using var first = Open();
        first.Set("level", 12);
        using (var second = Open())
        {
            Assert.Equal(StoreState.InUse, second.State);
            Assert.False(second.Set("level", 1));
        }
        Assert.Equal(12, first.GetInt("level"));
        Assert.True(first.Set("level", 13));
    }

    [Fact]
    public void Values_are_saved_once_the_folder_can_be_written_to()
    {
        using (var store = Open()) store.Set("level", 12);
        using (Lock())
        {
            using var locked = Open();
            Assert.Equal(StoreState.OnlyInMemory, locked.State);
            Assert.NotEqual("", locked.Problem);
            Assert.Equal(12, locked.GetInt("level"));
            Assert.False(locked.Set("level", 13));
            locked.Maintain();
            Assert.Equal((13, StoreState.OnlyInMemory), (locked.GetInt("level"), locked.State));
        }
        KeyValueStore late, later;
        using (Lock()) (late, later) = (Open(), Open());
        late.Set("level", 14);
        late.Maintain();
        Assert.Equal(StoreState.Kept, late.State);
        late.Dispose();
        later.Set("level", 1);
        later.Dispose();
        using var again = Open();
        Assert.Equal(14, again.GetInt("level"));

        Unlocking Lock() => new(Directory.CreateDirectory(Path.Combine(_folder, "store.db-wal")));
    }

    sealed class Unlocking(DirectoryInfo obstacle) : IDisposable
    {
        public void Dispose() => obstacle.Delete();
    }

    /// <summary>The folder was left by a killed game, so its last values are only in the log.</summary>
    [Fact]
    public void A_read_only_folder_is_read_with_its_log()
    {
        var after = Directory.CreateDirectory(Path.Combine(_folder, "after")).FullName;
        using (var store = Open())
        {
            store.Set("level", 12);
            store.Maintain();
            store.Maintain();
            store.Set("level", 13);
            foreach (var file in (string[])["store.db", "store.db-wal"]) File.Copy(Path.Combine(_folder, file), Path.Combine(after, file));
        }
        var (values, log) = (new Dictionary<string, object>(), File.ReadAllBytes(Path.Combine(after, "store.db-wal")));
        Assert.Null(StoreFile.Read(after, values));
        Assert.Equal(13, values["level"]);
        Assert.Equal(log, File.ReadAllBytes(Path.Combine(after, "store.db-wal")));
    }

    [Fact]
    public void Values_are_saved_once_the_disk_has_space_again()
    {
        using (var store = Open())
        {
            store.File!.Run("PRAGMA max_page_count = 3");
            Assert.False(store.Set("record", new string('x', 100_000)));
            Assert.False(store.Set("level", 12));
            Assert.Equal(StoreState.OnlyInMemory, store.State);
            Assert.Equal(100_000, store.GetText("record").Length);
            store.File.Run("PRAGMA max_page_count = 1000");
            store.Maintain();
            Assert.Equal(StoreState.Kept, store.State);
            // From now on the log stays short.
            for (var i = 0; i < 20; i++) store.Set("record", new string('x', 100_000));
            Assert.InRange(new FileInfo(Path.Combine(_folder, "store.db-wal")).Length, 0, 1_000_000);
        }
        using var again = Open();
        Assert.Equal((100_000, 12), (again.GetText("record").Length, again.GetInt("level")));
    }

    [Fact]
    public void Writes_succeed_on_a_full_disk_in_reserved_space()
    {
        using (var store = Open())
        {
            store.Set("level", 1);
            store.Maintain();
            store.Maintain();
            // Keep the file from growing any more.
            store.File!.Run("PRAGMA max_page_count = 1");
            for (var i = 0; i < 9; i++) Assert.True(store.Set("record", new string('x', 70_000 + i)));
        }
        using var again = Open();
        Assert.Equal((70_008, 1), (again.GetText("record").Length, again.FindKeys("").Length - 1));
    }

    /// <summary>The test runs in a process that may write no large files. The .NET runtime itself needs such files unless W^X is off.</summary>
    [Fact]
    public void A_log_that_cannot_grow_is_reused()
    {
        if (!OperatingSystem.IsLinux()) return;
        var confirmed = 0;
        using (var writer = Process.Start(new ProcessStartInfo("bash",
            ["-c", "trap '' XFSZ; ulimit -f 1000; exec dotnet \"$0\" \"$1\"", Path.Combine(AppContext.BaseDirectory, "StoreWriter.dll"), _folder])
            { RedirectStandardOutput = true, Environment = { ["DOTNET_EnableWriteXorExecute"] = "0" } })!)
        {
            while (confirmed < 200 && writer.StandardOutput.ReadLine() is { } number) confirmed = int.Parse(number);
            writer.Kill();
            writer.WaitForExit();
        }
        using var store = Open();
        Assert.InRange(store.GetInt("first"), 200, int.MaxValue);
    }

    [Fact]
    public void A_power_cut_leaves_a_complete_earlier_state()
    {
        using var store = Open();
        for (var i = 1; i <= 30; i++) store.Together(() =>
        {
            store.Set("first", i);
            store.Set("text", new string('x', 20_000 + i));
            store.Set("last", i);
        });
        var log = File.ReadAllBytes(Path.Combine(_folder, "store.db-wal"));
        var after = Directory.CreateDirectory(Path.Combine(_folder, "after")).FullName;
        var random = new Random(3);
        for (var cut = 0; cut < 30; cut++)
        {
            File.Copy(Path.Combine(_folder, "store.db"), Path.Combine(after, "store.db"), true);
            File.WriteAllBytes(Path.Combine(after, "store.db-wal"), log[..random.Next(log.Length)]);
            using var found = new KeyValueStore(after);
            var first = found.GetInt("first");
            Assert.Null(found.Repair);
            Assert.Equal((first, first == 0 ? 0 : 20_000 + first), (found.GetInt("last"), found.GetText("text").Length));
        }
    }

    [Fact]
    public void A_killed_process_leaves_its_last_confirmed_write()
    {
        var random = new Random(5);
        for (var i = 0; i < Malice.Times(20); i++)
        {
            var confirmed = 0;
            using (var writer = Process.Start(new ProcessStartInfo("dotnet",
                [Path.Combine(AppContext.BaseDirectory, "StoreWriter.dll"), _folder]) { RedirectStandardOutput = true })!)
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
            Assert.Null(store.Repair);
            Assert.InRange(first, confirmed, confirmed + 1);
            Assert.Equal(first, store.GetInt("last"));
            Assert.Equal(1000 + first % 50_000, store.GetText("text").Length);
        }
    }
}
