using Fernwick;

namespace Game.Tests;

/// <summary>The button of the album, and the numbers of new puzzle pieces.</summary>
public class AlbumVisitTests
{
    /// <summary>The button of the map also shows the number of new pieces, until the player has looked at the map.</summary>
    [Fact]
    public void The_album_counts_new_pieces_until_they_are_in_place()
    {
        using var visitor = new IslandVisitor(21);
        visitor.LookAround();
        Visitor.ChangeRecord(static record => PuzzleRules.WinEpisodePuzzlePiece(record));
        visitor.ComeIn();
        visitor.LookAround();
        Assert.Equal(["1", "1"], Counts());
        visitor.GoToMap();
        Assert.Equal(["1"], Counts());
        PopupManager.I.Push(PopupID.EpisodePuzzle, 1);
        visitor.Wait(3);
        visitor.Press(Key.Escape);
        visitor.Until(static () => Visitor.Popup == PopupID.None && !UIManager.IsDimmerEnabled());
        Assert.Equal(["1"], Counts());
        Visitor.ChangeRecord(static record =>
        {
            var puzzle = record.GetEpisodePuzzleData(1)!;
            puzzle.PuzzlePieceIndexListInCell = [0, .. Enumerable.Repeat(Numbers.InvalidIndex, puzzle.PuzzlePieceIndexListInCell.Count - 1)];
        });
        PopupManager.I.Push(PopupID.EpisodeAlbum);
        visitor.Wait(1);
        visitor.Press(Key.Escape);
        visitor.Until(static () => Visitor.Popup == PopupID.None && !UIManager.IsDimmerEnabled());
        Assert.Empty(Counts());
        Assert.Empty(visitor.Errors);

        IEnumerable<string> Counts() => visitor.World.Root.FindAll<UIPuzzleBadge>(false)
            .SelectMany(static badge => badge.Node.FindAll<Text>(false)).Select(static text => text.Value);
    }

    [Fact]
    public void The_number_of_pieces_beside_the_board_fits_the_screen()
    {
        using var visitor = IslandVisitor.AtBoard(21);
        Visitor.ChangeRecord(static record => PuzzleRules.WinEpisodePuzzlePiece(record));
        visitor.World.Root.Find<UIMergeSystem>()!.UpdateInfo();
        visitor.Wait(0.1f);
        var number = visitor.World.Root.Find<UIMergeSystem>()!.Node.Find<UIPuzzleBadge>()!.Node.FindAll<Text>(false).Single();
        Assert.InRange(number.Node.Rect!.WorldBox.Right, 0, visitor.World.Screen.Size.X);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>Once the player has seen the new pieces, the button opens the album.</summary>
    [Fact]
    public void The_album_button_opens_the_puzzle_while_new_pieces_wait()
    {
        using var visitor = IslandVisitor.AtBoard(21);
        Visitor.ChangeRecord(static record => PuzzleRules.WinEpisodePuzzlePiece(record));
        visitor.Tap("album");
        visitor.Until(static () => Visitor.Popup == PopupID.EpisodePuzzle);
        visitor.Wait(3);
        visitor.Press(Key.Escape);
        visitor.Until(static () => Visitor.Popup == PopupID.None && !UIManager.IsDimmerEnabled());
        visitor.Tap("album");
        visitor.Wait(1);
        Assert.Equal(PopupID.EpisodeAlbum, Visitor.Popup);
        Assert.Empty(visitor.Errors);
    }
}
