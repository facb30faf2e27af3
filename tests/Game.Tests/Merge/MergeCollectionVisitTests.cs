using Fernwick;
using static Game.Tests.IslandVisitor;

namespace Game.Tests;

/// <summary>The book of all things on the island.</summary>
public class MergeCollectionVisitTests
{
    [Fact]
    public void The_book_opens_even_if_something_new_appears_during_the_touch()
    {
        using var visitor = IslandVisitor.AtBoard(21);
        visitor.Tap("book");
        Global.MergePlay.OnNewThing!();
        visitor.Until(static () => Visitor.Popup == PopupID.MergeCollection && !UIManager.IsDimmerEnabled());
        Assert.Empty(visitor.Errors);
    }

    /// <summary>Some buildings are made of several kinds of things.</summary>
    [Fact]
    public void On_a_finished_island_no_two_pages_of_the_book_look_alike()
    {
        using var visitor = new IslandVisitor(7);
        var alike = new List<string>();
        foreach (var episode in DataManager.I.GetEpisodeDataList())
        {
            var board = Global.MergePlay.MergeInfo;
            board.currentEpisodeID = episode.ID;
            foreach (var goal in Global.MergeHost.MergeChains.GetGoals(episode.ID))
                board.mergeCollectionData.AddUnlockedElementID(Global.MergeHost.MergeChains.GetGoalElementID(goal.lockedGoalElementID));
            PopupManager.I.Push(PopupID.MergeCollection);
            visitor.Wait(0.5f);
            alike.AddRange(visitor.World.Root.FindAll<UIMergeCollectionMenuIcon>(false)
                .GroupBy(static tab => tab.Node.Find("icon")!.Require<Image>().Picture).Where(static tabs => tabs.Count() > 1)
                .Select(tabs => $"{episode.ID}: {string.Join(", ", tabs.Select(static tab => tab.GroupID))}"));
            visitor.Press(Key.Escape);
            visitor.Wait(0.5f);
        }
        Assert.Empty(alike);
    }

    /// <summary>A thing shines when the player makes it for the first time.</summary>
    [Fact]
    public void A_thing_that_one_player_has_made_is_still_new_to_the_next()
    {
        const int Thing = 99_999;
        using var visitor = new IslandVisitor(7);
        Island.mergeCollectionData.AddUnlockedElementID(Thing);
        Global.MergePlay.RestartMergeSystem();
        Assert.True(Global.MergePlay.HasShown(Thing));
        NotesKeeper.I.AddNotes(new() { ID = "other", startLevelGroup = 1, startLevel = 1, isOnReleaseLevel = true });
        NotesKeeper.I.MarkAsSelected("other");
        Global.I.RestartApplication();
        visitor.Until(static () => Visitor.Page == PageID.Intro);
        visitor.Enter();
        visitor.GoTo(7);
        visitor.Tap("build");
        visitor.Until(static () => MergeManager.I is { MergeInputController.Enabled: true });
        Assert.Equal(("other", false), (Global.Notes!.ID, Global.MergePlay.HasShown(Thing)));
    }
}
