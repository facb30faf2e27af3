using System.Text;
using System.Text.Json.Nodes;
using Fernwick;

namespace Game.Tests;

/// <summary>Players whose game has gone back, or begins again, are told why.</summary>
public sealed class DamagedSaveTests : IDisposable
{
    readonly string _folder = Directory.CreateTempSubdirectory("damaged").FullName;

    public void Dispose() => Patience.Delete(_folder);

    string PathOf(string name) => Path.Combine(_folder, name);

    /// <summary>Another player on this computer has more progress. The popup must not name that player's record.</summary>
    [Fact]
    public void A_popup_says_from_which_save_the_game_goes_on_and_what_is_missing()
    {
        ComeTo(20);
        using (var store = new KeyValueStore(_folder)) store.Set(RecordKeeper.MakeKey("other"), Json.ObjectToJson(new PlayerRecord { level = 90 }));
        var copy = File.ReadAllBytes(PathOf("store.db"));
        ComeTo(21);
        File.WriteAllBytes(PathOf("store.copy.db"), copy);
        File.SetLastWriteTimeUtc(PathOf("store.copy.db"), DateTime.UtcNow.AddSeconds(-9 * 60 - 10));

        Change("userUID", "userUIX");
        Assert.Matches(@"made 9m \d+s ago: level 20 instead of 21", Hear(20));

        File.Delete(PathOf("store.copy.db"));
        Change("\"userUID\"", "\u00FFuserUID\"");
        Assert.Contains("all that could still be read: level 20", Hear(20));

        foreach (var file in Directory.GetFiles(_folder, "store*")) File.WriteAllBytes(file, new byte[5000]);
        Assert.Contains("there is no copy", Hear(1));
        ComeTo(2);
    }

    [Fact]
    public void After_damage_to_the_log_the_player_is_told_that_the_end_is_missing()
    {
        ComeTo(20);
        File.WriteAllText(PathOf("store.db.number"), "1000000");
        using var visit = new Visitor(_folder);
        visit.Until(static () => HeadlessVisit.Popup == PopupID.General);
        Assert.Contains(visit.World.Root.Find<UIGeneral>()!.Node.FindAll<Text>(), static text => text.Value.Contains("newest part is missing"));
        visit.Enter();
        Assert.Equal(20, HeadlessVisit.Player.Level);
    }

    /// <summary>The folder belongs to somebody else, or is on a disk that is not there yet.</summary>
    [Fact]
    public void A_folder_that_cannot_be_read_does_not_greet_a_known_player_as_a_new_one()
    {
        ComeTo(20);
        File.Move(PathOf("store.db"), PathOf("away"));
        File.Delete(PathOf("store.copy.db"));
        Directory.CreateDirectory(PathOf("store.db"));
        using var visit = new Visitor(_folder);
        visit.World.Find<KeyValueStore>()!.Set("window", "540x960");
        visit.Until(static () => HeadlessVisit.Popup != PopupID.None);
        Assert.Equal(PopupID.MsgConfirm, HeadlessVisit.Popup);
        Directory.Delete(PathOf("store.db"));
        File.Move(PathOf("away"), PathOf("store.db"));
        visit.Tap("yes");
        visit.Enter();
        Assert.Equal((20, StoreState.Kept), (HeadlessVisit.Player.Level, visit.World.Find<KeyValueStore>()!.State));
    }

    void ComeTo(int level)
    {
        using var visit = new Visitor(_folder);
        visit.Enter();
        visit.GoTo(level);
    }

    /// <summary>Returns what the title says, and checks that the player goes on at this level.</summary>
    string Hear(int level)
    {
        using var visit = new Visitor(_folder);
        visit.Until(static () => HeadlessVisit.Popup == PopupID.General);
        var text = visit.World.Root.Find<UIGeneral>()!.Node.FindAll<Text>().ConvertAll(static text => text.Value).MaxBy(static text => text.Length)!;
        var file = text.Split('\n')[^1];
        Assert.True(File.Exists(file), text);
        visit.Enter();
        Assert.Equal(level, HeadlessVisit.Player.Level);
        return text;
    }

    /// <summary>Replaces a text in the database file, so that its checksum no longer fits.</summary>
    void Change(string text, string by)
    {
        var content = Encoding.Latin1.GetString(File.ReadAllBytes(PathOf("store.db")));
        Assert.Contains(text, content);
        File.WriteAllBytes(PathOf("store.db"), Encoding.Latin1.GetBytes(content.Replace(text, by)));
    }

    [Theory]
    [InlineData("99.0.0", "treasureOfVersion99", true)]
    [InlineData("99.0.0", "star", false)]
    public void A_newer_save_is_opened_only_if_nothing_in_it_is_lost(string version, string field, bool isRefused)
    {
        using var store = new KeyValueStore();
        using (var visit = Open()) visit.Enter();
        var key = store.FindKeys(LocalSaveManager.Key.ServerUserData)[0];
        var record = JsonNode.Parse(store.GetText(key))!;
        (record["currentVersion"], record[field]) = (version, 7);
        var text = record.ToJsonString();
        store.Set(key, text);
        using (var visit = Open())
        {
            visit.Until(static () => HeadlessVisit.Popup == PopupID.GeneralForceOneButton || HeadlessVisit.Page is PageID.InGame or PageID.NewLobby);
            Assert.Equal(isRefused, HeadlessVisit.Popup == PopupID.GeneralForceOneButton);
        }
        Assert.Equal(isRefused, store.GetText(key) == text);

        HeadlessVisit Open() => new(store, new MovedClock(new(2027, 2, 3, 12, 0, 0)));
    }
}
