using System.Text;
using System.Text.Json.Nodes;
using Fernwick;

namespace Game.Tests;

public sealed class LocalSaveTests : IDisposable
{
    readonly RuleWorld _world = new();
    readonly KeyValueStore _store = new();
    readonly LocalSaveManager _saves;
    readonly NotesKeeper _users;
    readonly Errors _errors = new();

    public LocalSaveTests()
    {
        _saves = new(_store);
        _users = new(_saves);
    }

    public void Dispose()
    {
        _errors.Dispose();
        _world.Dispose();
    }

    [Theory]
    [InlineData("{\"ID\":\"kim\",\"sessionCount\":4}")]
    [InlineData("H4sIAAAAAAACA6tW8nRRslLKzsxV0lEqTi0uzszPc84vzStRsjKpBQATKJ+qHQAAAA==")]
    public void A_record_is_read_from_either_form_and_keeps_the_defaults_of_newer_fields(string text)
    {
        _store.Set("kim_USERINFO", text);
        var notes = _saves.GetObject<PlayerNotes>("kim_USERINFO")!;
        Assert.Equal(("kim", 4, -1), (notes.ID, notes.sessionCount, notes.albumScrollUnitIndex));
    }

    [Theory]
    [InlineData("{\"ID\":\"kim\",\"sess")]
    [InlineData("{\"ID\":[7]}")]
    [InlineData("nonsense")]
    public void An_unreadable_record_is_reported_and_nothing_is_written_over_it(string text)
    {
        _users.AddNotes(new() { ID = "kim", languageID = LanguageID.English });
        _store.Set("kim_USERINFO", text);
        Assert.Equal("kim", _users.LoadNotesOrAdd("kim").ID);
        Assert.Contains(_errors.Messages, static error => error.StartsWith("Failed GetObject. Key : kim_USERINFO"));
        Assert.Equal(text, _store.GetText($"kim_USERINFO_UNREADABLE_{GameTimeManager.UtcNow.Ticks}"));
        Assert.Equal("kim", _saves.GetObject<PlayerNotes>("kim_USERINFO")!.ID);
        for (; _world.Now.Day < 28; _world.Now = _world.Now.AddDays(1))
        {
            _store.Set("kim_USERINFO", text);
            _saves.GetObject<PlayerNotes>("kim_USERINFO");
        }
        Assert.Equal(3, _store.FindKeys("").Count(static key => key.Contains("UNREADABLE")));
    }

    [Fact]
    public void An_unreadable_field_loses_only_itself()
    {
        _store.Set("record",
            """{"documentID":5,"level":57,"rewardedUserAssetData":{"coin":"x","star":8},"endedTutorialIDList":[1,"?",3],"customRewardData":7}""");
        var record = _saves.GetObject<PlayerRecord>("record")!;
        Assert.Equal((57, 0, 8), (record.level, record.rewardedUserAssetData.coin, record.rewardedUserAssetData.star));
        Assert.Equal([1, 3], record.endedTutorialIDList);
        Assert.Equal(57, _saves.GetObject<PlayerRecord>("record")!.level);
    }

    /// <summary>The damage replaces random letters. A damaged comma may cost two fields.</summary>
    [Fact]
    public void Each_damaged_letter_costs_only_the_field_around_it()
    {
        var whole = Encoding.UTF8.GetBytes(Json.ObjectToJson(RichRecord.Make()));
        var fields = JsonNode.Parse(whole)!.AsObject();
        Malice.Many(100, seed =>
        {
            var (random, torn, letters) = (new Random(seed), whole.ToArray(), 1 + seed % 3);
            for (var i = 0; i < letters; i++) torn[random.Next(torn.Length - 1)] = (byte)random.Next(256);
            var record = Json.Salvage<PlayerRecord>(Encoding.UTF8.GetString(torn), null, []);
            var left = JsonNode.Parse(Json.ObjectToJson(record))!.AsObject();
            var lost = fields.Where(field => !JsonNode.DeepEquals(field.Value, left[field.Key])).Select(static field => field.Key).ToArray();
            Assert.True(lost.Length <= letters + 1, $"Damage {seed}: {letters} letters cost {string.Join(", ", lost)}.");
        });
    }

    [Fact]
    public void While_locked_values_can_only_be_read_and_deleted()
    {
        _saves.SetInt("coins", 5);
        _saves.SetBool("BACKUP_coins", true);
        _saves.SetLocked(true);
        _saves.SetInt("coins", 6);
        _saves.SetLong("ticks", 7);
        Assert.False(_saves.SetObject("record", new PlayerNotes()));
        Assert.Equal((5, 0L, false), (_saves.GetInt("coins"), _saves.GetLong("ticks"), _saves.HasKey("record")));
        _saves.DeleteKey("coins");
        Assert.False(_saves.HasKey("coins") || _saves.GetBool("BACKUP_coins"));
    }

    [Fact]
    public void A_player_without_a_name_is_the_guest()
    {
        var guest = _users.LoadNotesOrAdd("");
        Assert.Equal(("guest2", 1, 1, true, true, LanguageID.English),
            (guest.ID, guest.startLevelGroup, guest.startLevel, guest.isOnTutorial, guest.isOnReleaseLevel, guest.languageID));
        _users.MarkAsSelected("Guest2");
        Assert.False(_users.AddNotes(new() { ID = "guest2", startLevel = 9 }));
        var again = new NotesKeeper(_saves);
        Assert.Equal("", again.LoadUserIDListInfo().lastLoggedIn);
        Assert.Equal(1, again.LoadNotesOrAdd("guest2").startLevel);
        Assert.True(again.RemoveNotes("guest2"));
        Assert.False(_saves.HasKey("guest2_USERINFO") || again.HasUserID());
    }

    [Fact]
    public void Notes_come_back_from_a_test_backup()
    {
        _users.LoadNotesOrAdd("kim").startLevel = 7;
        _users.SaveNotes_TestBackup();
        _users.Change([static notes => notes.startLevel = 9]);
        Assert.Equal((9, 7), (_users.OnlyLoadNotes("kim")!.startLevel, _users.OnlyLoadNotes_TestBackup("kim")!.startLevel));
        _users.RemoveNotes("kim");
        Assert.Null(_users.OnlyLoadNotes_TestBackup("kim"));
    }

    /// <summary>Several people play on this computer, Ben was the last. `lost`: key of the data that are missing. `saved`: whose record was saved
    /// last, which only counts without the list of players.</summary>
    [Theory]
    [InlineData("ben_USERINFO", "cat")]
    [InlineData("ben_SERVERUSERDATA", "cat")]
    [InlineData("USERIDLISTINFO", "ben")]
    public void The_last_player_is_selected_even_if_some_data_are_lost(string lost, string saved)
    {
        foreach (var id in (string[])["amy", "ben", "cat"])
        {
            _users.AddNotes(new() { ID = id, languageID = LanguageID.English });
            _saves.SetObject($"{id}_SERVERUSERDATA", new PlayerRecord { userID = id, lastSaveTicks = id == saved ? 2 : 1 });
        }
        _users.MarkAsSelected("ben");
        _store.Delete(lost);
        var found = new NotesKeeper(_saves).LoadUserIDListInfo();
        Assert.Equal("ben", found.lastLoggedIn);
        Assert.Equal(["amy", "ben", "cat"], found.IDList);
    }

    [Fact]
    public void Saved_data_is_read_whole_or_not_at_all()
    {
        var saved = new SaveData(new PlayerNotes { ID = "kim" }, new() { userID = "kim", level = 7 });
        Assert.True(saved.TryParse(out _, out var record));
        Assert.Equal(7, record.level);
        saved.recordJson = saved.recordJson[..50];
        Assert.False(saved.TryParse(out var notes, out _));
        Assert.Null(notes);
    }
}
