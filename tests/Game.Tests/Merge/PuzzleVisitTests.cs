using Fernwick;

namespace Game.Tests;

/// <summary>Plays puzzles by hand.</summary>
public sealed class PuzzleVisitTests : IDisposable
{
    readonly Visit _visit = new();

    static PlayerView Player => Global.Player!;
    static List<int> Cells => Player.GetEpisodePuzzleData(1)!.PuzzlePieceIndexListInCell;

    public void Dispose()
    {
        _visit.Dispose();
        Assert.Empty(_visit.Errors);
    }

    void Open(params int[] cells) => Open(cells, 12);

    void Open(int[] cells, int paid)
    {
        var record = RecordKeeper.I.LoadRecord(RecordKeeper.MakeKey(NotesKeeper.GuestUserID))!;
        var puzzle = record.GetEpisodePuzzleData(1)!;
        (puzzle.PuzzlePieceIndexListInCell, puzzle.achievedRewardPieceCount) = ([.. cells], paid);
        Global.UpdatePlayer(record);
        PopupManager.I.Push(PopupID.EpisodePuzzle, 1);
        _visit.Wait(0.6f);
    }

    Vector2 On(int cell)
    {
        var board = _visit.World.Root.Find<UIEpisodePuzzleBoard>()!.Node.Rect!;
        return board.WorldPoint(new((cell % 4 + 0.5f) / 4, 1 - (cell / 4 + 0.5f) / 4));
    }

    List<UIEpisodePuzzlePiece> Loose => _visit.World.Root.FindAll<UIEpisodePuzzlePiece>(false);

    void Drag(int from, int to)
    {
        // The hand holds a piece below its middle.
        _visit.Drag(On(from), On(to) - On(from), 6);
        _visit.Wait(0.8f);
    }

    void Tap(int cell)
    {
        _visit.Tap(On(cell));
        _visit.Wait(0.8f);
    }

    [Fact]
    public void The_first_piece_comes_with_a_hint_that_it_can_be_moved()
    {
        Open([.. Enumerable.Repeat(-1, 15), 0]);
        Assert.NotNull(_visit.World.Root.Find<UIEpisodePuzzle>()!.Node.FindAll<Text>(false)
            .Find(static text => text.Key == "episode_puzzle.hint_title"));
    }

    /// <summary>The picture shines through round the loose pieces.</summary>
    [Fact]
    public void Loose_pieces_cover_nothing_beside_their_cells()
    {
        Open([.. Enumerable.Range(1, 15), 0]);
        Assert.Equal(16, Loose.Count);
        foreach (var piece in Loose)
        {
            var cell = Box.FromCorners(On(piece.Cell) - (On(5) - On(0)) / 2, On(piece.Cell) + (On(5) - On(0)) / 2).Expand(1);
            var (picture, shape) = (piece.Node.Find("picture")!, piece.Node.Find("picture")!.Find<Cutout>()!.Bounds);
            Assert.True(cell.Contains(picture.ToWorld(shape.Min)) && cell.Contains(picture.ToWorld(shape.Max)));
        }
    }

    [Fact]
    public void Pieces_are_dragged_into_any_cell_but_those_that_are_done()
    {
        Open(1, 0, 2, 4, 3, 5, 6, 7, 8, 9, 10, 11, 12, 13, 15, -1);
        Drag(0, 1);
        Assert.Equal([0, 1], Cells[..2]);
        Drag(2, 3);         // the piece is in its own cell, and stays
        Drag(3, 0);         // a piece in its own cell makes no room
        Assert.Equal([2, 4, 3], Cells[2..5]);
        Drag(4, 15);        // this isn't the piece's own cell either
        Assert.Equal([2, 4, -1], Cells[2..5]);
        Assert.Equal([15, 3], Cells[14..]);
    }

    [Fact]
    public void A_touched_piece_goes_to_the_cell_touched_next_and_its_own_cell_glows()
    {
        Open(-1, 2, 3, 1, -1, -1, -1, -1, -1, -1, -1, -1, -1, -1, -1, -1);
        Assert.Null(_visit.Find("home"));
        Tap(1);
        Assert.NotNull(_visit.Find("home"));
        Tap(1);             // a second tap puts the piece back
        Assert.Null(_visit.Find("home"));
        Assert.Equal([-1, 2, 3, 1], Cells[..4]);
        Tap(1);
        Tap(0);             // an empty cell
        Assert.Equal([2, -1, 3, 1], Cells[..4]);
        Tap(2);
        Tap(3);             // the two change places, and one is in its own cell now
        Assert.Equal([2, -1, 1, 3], Cells[..4]);
        Assert.Equal([1, 2], Loose.Select(static piece => piece.Index).Order());
    }

    /// <summary>A touch beside the cell that a lesson points at doesn't put the piece down.</summary>
    [Fact]
    public void A_lesson_lets_the_piece_go_only_where_it_belongs()
    {
        Open(1, -1, -1, -1, 3, -1, -1, -1, -1, -1, -1, -1, -1, -1, -1, -1);
        _visit.World.Root.Find<UIEpisodePuzzleBoard>()!.OnlyCell = 1;
        foreach (var cell in (int[])[0, 4, 2, 1]) Tap(cell);
        Assert.Equal([-1, 1, -1, -1, 3], Cells[..5]);
    }

    /// <summary>Finds four pieces, of which the last one brings a reward, while a fifth piece still lies on the board.</summary>
    void FindFourOfFive()
    {
        const int Piece = 529010001;
        Visit.Put((2, 3, Piece));
        for (var found = 1; found <= 4; found++)
        {
            Visit.Put((3, 3, Piece));
            _visit.Tap(3, 3);
            Assert.False(PopupManager.I.Contains(PopupID.EpisodePuzzle));
        }
    }

    [Fact]
    public void The_puzzle_opens_with_the_last_free_piece_and_takes_no_later_tap()
    {
        const int Drop = 100001001;
        Visit.Put((3, 1, Drop), (3, 2, Drop));
        FindFourOfFive();
        _visit.Tap(Visit.On(2, 3));
        _visit.Tap(Visit.On(3, 1));
        _visit.Wait(0.6f);
        Assert.True(PopupManager.I.Contains(PopupID.EpisodePuzzle));
        Assert.Equal((Drop, Drop), (Visit.Shown(3, 1), Visit.Shown(3, 2)));
    }

    [Fact]
    public void The_puzzle_stays_closed_if_the_piece_with_the_reward_was_seen_in_it()
    {
        FindFourOfFive();
        PopupManager.I.Push(PopupID.EpisodePuzzle, 1);
        _visit.Wait(8);
        _visit.Press(Key.Escape);
        _visit.Wait(1);
        _visit.Tap(2, 3);
        Assert.Equal((0, true), (PopupManager.I.GetStackCount(), MergePlay.HasUnseenPiece));
    }

    /// <summary>The game was killed while these pieces were still arriving.</summary>
    [Fact]
    public void Presents_already_given_are_open_even_if_their_pieces_are_still_arriving()
    {
        Global.ChangeNotes(static notes => notes.notShownDirection_EpisodePuzzlePieceList = [.. Enumerable.Range(0, 12)]);
        Open([.. Enumerable.Range(0, 12), -1, -1, -1, -1]);
        Assert.Equal([true, true, true, false], _visit.World.Root.FindAll<UIEpisodePuzzleRewardInfo>(false).Select(static present => present.IsOpen));
        _visit.Wait(1);
        var counted = _visit.World.Root.Find<UIEpisodePuzzleProgressInfo>()!.Node.Find<UIGauge>()!.GetValue() * 16;
        Assert.InRange(counted, 1, 11);
    }

    /// <summary>The player has put the last piece into its place, or it has fallen there by itself.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void The_last_piece_pays_and_the_picture_is_kept(bool isInPlace)
    {
        var (coins, completed) = (Player.GetCoin(), new List<int>());
        EventManager.I.Register<EventParam.PuzzleCompleted>(told => completed.Add(told.puzzleID));
        Open([.. Enumerable.Range(0, 14), isInPlace ? 14 : 15, isInPlace ? 15 : 14]);
        if (!isInPlace) Drag(14, 15);
        _visit.Wait(6);
        Assert.Equal([1], completed);
        Assert.True(Player.IsPuzzleCompleteWithFinalReward(1));
        Assert.True(Player.GetCoin() > coins);
        Assert.Equal(PopupID.Reward, PageManager.I.GetCurrPageData()!.GetCurrPopupData()!.PopupID);
    }

    /// <summary>Only the place of the last piece was free. The prize also comes if the player closes the puzzle, or only looks.</summary>
    [Theory, InlineData(true, false), InlineData(false, true), InlineData(false, false)]
    public void The_last_piece_lies_in_its_hole_for_the_player_to_press_it_in(bool isLaid, bool isClosed)
    {
        Global.ChangeNotes(static notes => notes.notShownDirection_EpisodePuzzlePieceList = [10]);
        Open([.. Enumerable.Range(0, 16)]);
        _visit.Wait(12);
        Assert.Equal(PopupID.EpisodePuzzle, PageManager.I.GetCurrPageData()!.GetCurrPopupData()!.PopupID);
        Assert.True(_visit.World.Root.Find<UIEpisodePuzzleBoard>()!.HasLastPiece);
        if (isLaid)
        {
            Tap(10);
            Assert.True(_visit.World.Root.Find<UIEpisodePuzzleBoard>()!.HasLastPiece);
            Tap(10);
        }
        else if (isClosed) _visit.Press(Key.Escape);
        else _visit.Wait(10);
        _visit.Wait(6);
        Assert.Equal(PopupID.Reward, PageManager.I.GetCurrPageData()!.GetCurrPopupData()!.PopupID);
    }

    [Theory, InlineData(false), InlineData(true)]
    public void The_puzzle_of_an_island_that_was_built_again_shows_it_at_night(bool isBuiltAgain)
    {
        if (isBuiltAgain) Visitor.ChangeRecord(static record => record.islandsBuiltAgain.Add(1));
        Open([.. Enumerable.Range(0, 16)], 16);
        Assert.Equal((isBuiltAgain, isBuiltAgain), (_visit.Find("night") is not null, _visit.Find("golden") is not null));
    }

    [Fact]
    public void The_album_shows_how_many_pieces_are_in_a_wrong_cell()
    {
        Open([0, 2, 1, .. Enumerable.Repeat(-1, 13)]);
        _visit.Press(Key.Escape);
        _visit.Wait(0.6f);
        PopupManager.I.Push(PopupID.EpisodeAlbum);
        _visit.Wait(0.6f);
        Assert.Equal("2", _visit.Find("loose")!.Find<Text>()!.Value);
    }

    /// <summary>`left`: index of the card at which the album was left; -1 for none. `seen`: the first island that is shown.
    /// The album doesn't open at locked cards.</summary>
    [Theory]
    [InlineData(8, -1, false, 8)]
    [InlineData(8, 4, false, 5)]
    [InlineData(8, 4, true, 8)]
    [InlineData(1, 8, false, 1)]
    public void The_album_opens_where_it_was_left_or_at_the_players_island(int island, int left, bool hasNewPiece, int seen)
    {
        var record = RecordKeeper.I.LoadRecord(RecordKeeper.MakeKey(NotesKeeper.GuestUserID))!;
        EpisodeRules.RefreshEpisode(record, 1, island, true);
        Global.UpdatePlayer(record);
        Global.ChangeNotes(notes =>
        {
            notes.albumScrollUnitIndex = left;
            if (hasNewPiece) notes.notShownDirection_EpisodePuzzlePieceList.Add(3);
        });
        PopupManager.I.Push(PopupID.EpisodeAlbum);
        _visit.Wait(0.6f);
        var list = _visit.World.Root.Find<UIEpisodeAlbumBoardList>()!;
        Assert.Equal((seen - 1) / 2, list.GetIndexAt(0.1f) / 2);
    }
}
