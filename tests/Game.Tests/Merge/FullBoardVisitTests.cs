using Fernwick;
using static Game.Tests.IslandVisitor;

namespace Game.Tests;

/// <summary>A full board, the bag, and the presents of a new day.</summary>
public class FullBoardVisitTests
{
    [Fact]
    public void A_full_board_says_so_and_shows_what_makes_room()
    {
        using var visitor = IslandVisitor.AtBoard(21);
        visitor.TapThing(static row => row.obtainSpawnerID != 0);
        for (var taps = 0; CountFree() > 0 && taps < 60; taps++) visitor.Tap("spawner");
        visitor.Until(static () => ToastManager.I.Node.Find<TweeningToastMessage>() is null);
        visitor.Tap("spawner");
        visitor.Until(static () => ToastManager.I.Node.Find<TweeningToastMessage>() is not null);
        Assert.Equal(0, CountFree());

        // A later tap shows the message again, and at the same time marks things that make room.
        visitor.Until(static () => ToastManager.I.Node.Find<TweeningToastMessage>() is null);
        visitor.Tap("spawner");
        visitor.Wait(0.1f);
        Assert.NotNull(ToastManager.I.Node.Find<TweeningToastMessage>());
        Assert.True(IsRoomShown());
        Assert.Empty(visitor.Errors);

        static int CountFree() => Island.mergeBoardData.mergeBoardCellDataList.Count(static cell => cell.IsEmpty);

        // Returns true if the board marks two things that merge, or one that a building waits for.
        static bool IsRoomShown() => MergeManager.I.Board.Node.FindAll<Sprite>(false).Exists(static sprite => sprite.Node.Name is "glow" or "ready");
    }

    /// <summary>The finger and the bubble at the bag don't hide the message.</summary>
    [Fact]
    public void Without_room_and_without_a_pair_a_message_and_a_finger_show_the_bag()
    {
        using var visitor = IslandVisitor.AtBoard(21);
        var (board, last) = (OwnRecord.mergeData, 100001004);
        while (DataManager.I.GetMergeElementData(last)!.MergeResultElementID_Cooked is > 0 and var next) last = next;
        foreach (var thing in board.mergeBaseElementDataList.Where(static thing => !MergeIDs.IsSite(thing.ID)).ToArray())
            MergeRules.TakeOffBoard(board, thing);
        while (board.mergeBoardData.FindEmptyCellData() is { } empty) MergeRules.SetElementOnBoard(board, last, empty.coord);
        Global.UpdatePlayer(OwnRecord.Clone());
        Global.MergePlay.MatchRecord();
        Global.MergePlay.TellFullBoard();
        visitor.Wait(0.3f);
        Assert.NotNull(ToastManager.I.Node.Find<TweeningToastMessage>());
        Assert.NotNull(visitor.World.Root.Find<FingerForRecommendElementInsertToInventory>());
        Assert.NotEqual(Vector2.One, visitor.Find("bag")!.Scale);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>`places`: slots that the player can buy. With too few coins, the bag stays closed, and a message says that it is full.</summary>
    [Theory]
    [InlineData(20, 0)]
    [InlineData(4800, 1)]
    public void A_full_bag_offers_its_next_slot_to_players_with_enough_coins(int coins, int places)
    {
        const int Dipper = 100001004;
        using var visitor = IslandVisitor.AtBoard(21);
        ProtocolManager.I.Ask<AResponseParam>(ProtocolID.Cheat, new Protocol_Cheat.RequestParam { cheat = $"setgold {coins}" });
        visitor.Wait(0.3f);
        var board = OwnRecord.mergeData;
        var bag = board.mergeElementInventoryData;
        while (!bag.IsFullList())
        {
            var stored = MergeRules.SetElementOnBoard(board, Dipper, board.mergeBoardData.FindEmptyCellData()!.coord)!;
            bag.AddMergeElementDataUIDList(stored.UID);
            MergeRules.TakeOffBoard(board, stored);
        }
        var (cell, before) = (board.mergeBoardData.FindEmptyCellData()!.coord, bag.GetListCount());
        MergeRules.SetElementOnBoard(board, Dipper, cell);
        Global.UpdatePlayer(OwnRecord.Clone());
        Global.MergePlay.MatchRecord();
        Store();
        Assert.Equal(places > 0 ? PopupID.ElementInventory : PopupID.None, Visitor.Popup);
        if (places > 0)
        {
            visitor.Tap("more");
            visitor.Tap("close");
            visitor.Until(static () => Visitor.Popup == PopupID.None);
            Store();
        }
        var after = Island.mergeElementInventoryData;
        Assert.Equal((before + places, true), (after.GetListCount(), after.IsFullList()));
        Assert.Equal(places == 0, Island.GetMergeBaseElementData(cell) is not null);
        Assert.Empty(visitor.Errors);

        void Store()
        {
            Global.MergePlay.InsertToElementInventory(cell, MergeManager.I!.Board.GetCell(cell)!.MergeBaseElement!);
            visitor.Wait(1);
        }
    }

    [Fact]
    public void Presents_of_the_night_come_onto_the_board()
    {
        using var visitor = new IslandVisitor(21);
        Visitor.ChangeRecord(static record => IslandGift.BringForNewDay(record, GameTimeManager.UtcNow.AddDays(1)));
        Assert.Equal(2, Island.mergeElementRewardInventoryData.mergeElementRewardDataList.Count);
        visitor.LookAround();
        visitor.GoToBoard();
        Assert.Empty(Island.mergeElementRewardInventoryData.mergeElementRewardDataList);
        Assert.True(MergeRules.HasFreePuzzlePiece(Island));

        // The message covers no cell, and no box that opens there.
        visitor.Wait(0.5f);
        var words = ToastManager.I.Node.Find<TweeningToastMessage>()!.Node.Rect!;
        Assert.DoesNotContain(MergeManager.I.Board.Cells,
            cell => words.WorldBox.Contains(MergeAnimationManager.ToScreens(cell.Node.WorldPosition)));
        visitor.TapThing(static row => MergeIDs.IsSite(row.ID));
        visitor.Wait(0.3f);
        Assert.False(words.WorldBox.Overlaps(visitor.Find("info")!.Rect!.WorldBox));
    }

    [Fact]
    public void A_puzzle_piece_goes_to_the_album_when_the_board_is_full()
    {
        using var visitor = new IslandVisitor(21);
        Visitor.ChangeRecord(static record =>
        {
            IslandGift.BringForNewDay(record, GameTimeManager.UtcNow.AddDays(1));
            while (record.mergeData.mergeBoardData.FindEmptyCellData() is { } cell)
                MergeRules.SetElementOnBoard(record.mergeData, 100001001, cell.coord);
        });
        visitor.LookAround();
        visitor.Tap("build");
        visitor.Until(static () => Visitor.Player.GetWaitingIslandGift() == 0);
        Assert.Equal(1, OwnRecord.GetEpisodePuzzleData(1)!.GetPuzzlePieceCount());
        visitor.Wait(2);
        Assert.Equal("", Global.MergePlay.MatchRecord());
        Assert.Empty(visitor.Errors);
    }
}
