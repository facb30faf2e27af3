using Fernwick;

namespace Game.Tests;

public sealed class BrokenOffTests
{
    /// <summary>The player is at level 200, on the third level of a carnival wagon and in the second round of the arena.</summary>
    [Theory]
    [InlineData(LevelCategory.Main, "Level 200 was cut short")]
    [InlineData(LevelCategory.GrandCarnival, "Level 3 was cut short")]
    [InlineData(LevelCategory.AllStarArena, "Round 2 was cut short")]
    public void A_lost_level_is_named_by_the_number_that_the_player_knows(int category, string title)
    {
        using var store = new KeyValueStore();
        var clock = new MovedClock(new(2027, 2, 3, 12, 0, 0));
        using (var visit = new HeadlessVisit(store, clock))
        {
            visit.Enter();
            visit.GoTo(200);
            var record = HeadlessVisit.Player.ToRecord();
            (record.isPlaying, record.lastPlayedLevelCategoryID) = (true, category);
            (record.grandCarnivalPlayData!.currLevel, record.allStarArenaPlayData!.currRound) = (3, 2);
            RecordKeeper.I.SaveRecord(RecordKeeper.MakeKey(Global.Notes!.ID), record);
            Global.ChangeNotes(notes => notes.lastPlayedLevelCategoryID = category);
            LevelNotes.SaveBegunLevel(new() { paidCurrency = CurrencyType.Life });
        }
        using (var visit = new HeadlessVisit(store, clock))
        {
            visit.Until(static () => HeadlessVisit.Popup == PopupID.General);
            Assert.Contains(visit.World.Root.Find<UIGeneral>()!.Node.FindAll<Text>(), text => text.Value == title);
        }
    }
}
