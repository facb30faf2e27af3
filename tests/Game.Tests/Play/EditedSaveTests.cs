using System.Text.Json.Nodes;
using Fernwick;

namespace Game.Tests;

/// <summary>Somebody opens a saved game in an editor, and writes into any field what no rule would ever write.</summary>
public sealed class EditedSaveTests
{
    static readonly DateTime _today = new(2027, 3, 9, 12, 0, 0, DateTimeKind.Utc);

    /// <summary>The save of a player who has been at the fair, in contests and on the merge board, and has bought things.</summary>
    static readonly Lazy<Dictionary<string, string>> _save = new(static () =>
    {
        using var store = new KeyValueStore();
        for (var day = -1; day < 1; day++)
        {
            using var visit = new CuriousVisit(store, new MovedClock(_today.AddDays(day)));
            visit.Enter();
            if (day < 0) visit.GoTo(120);
            visit.Explore(1);
        }
        return store.FindKeys("").Where(key => store.GetText(key).StartsWith('{')).ToDictionary(static key => key, key => store.GetText(key));
    });

    /// <summary>Parts of the record that may only change at a start if one of their own fields was edited.</summary>
    static readonly string[] _kept = ["userUID", "level", "purchasedUserAssetData", "rewardedUserAssetData", "mergeData", "contests",
        "endedTutorialIDList",
        "purchasedShopItemDataList", "seasonCollectionDataList", "csRewardData", "grandCarnivalPlayData", "allStarArenaPlayData"];

    /// <summary>Fields outside of a part of the record that may change this part, too. Today's gift comes to the merge board. In the first levels the
    /// game starts in a level, and the contests note that.</summary>
    static readonly Dictionary<string, string> _alsoChangedBy = new() { ["mergeData"] = " $.islandGift", ["contests"] = " $.level" };

    [Fact]
    public void The_game_can_be_played_whatever_a_field_contains_and_keeps_the_others()
    {
        var whole = Play(null, out _);
        Malice.Many(8, number =>
        {
            var spoilt = Play(new(number), out var edits);
            foreach (var part in _kept)
                if (!edits.Contains($" $.{part}") && !(_alsoChangedBy.TryGetValue(part, out var other) && edits.Contains(other)))
                    Assert.True(whole[part] == spoilt[part], $"Save {number}: {part} is another one after{edits}.");
        });
    }

    /// <summary>Returns the parts of the record as they are once the player has come in. After that, touches everything.</summary>
    static Dictionary<string, string> Play(Random? random, out string edits)
    {
        using var errors = new Errors();
        using var store = new KeyValueStore();
        edits = "";
        foreach (var (key, text) in _save.Value)
        {
            var root = JsonNode.Parse(text)!;
            var isRecord = key.EndsWith(LocalSaveManager.Key.ServerUserData, StringComparison.Ordinal);
            for (var i = random?.Next(isRecord ? 6 : 2) ?? 0; i > 0; i--) edits += $" {(isRecord ? "" : key)}{SpoiltJson.Change(root, random!)}";
            store.Set(key, root.ToJsonString());
        }
        try
        {
            using var visit = new CuriousVisit(store, new MovedClock(_today));
            visit.Enter();
            var record = JsonNode.Parse(store.GetText(RecordKeeper.MakeKey(Global.Notes!.ID)))!;
            visit.Explore(1);
            // Unreadable fields and repairs of the board may be logged.
            var broken = errors.Messages.Find(static message => message.Contains("ended with an error") && !message.Contains("MainThreadHelper"));
            Assert.True(broken is null, broken);
            return _kept.ToDictionary(static part => part, part => $"{record[part]?.ToJsonString()}");
        }
        catch (Exception e)
        {
            throw new InvalidOperationException($"After{edits}: {e.Message}", e);
        }
    }
}
