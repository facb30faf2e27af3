namespace Fernwick;

// Steps about the album and the bingo board. Cards and squares have a tag only while a lesson is about them.

/// <summary>Gives something a tag, until another step removes it or the lesson ends.</summary>
public abstract class ATagTask : ATreeTask
{
    protected void Mark(Node node, string tag, object key)
    {
        var before = node.Tag;
        node.Tag = tag;
        Tree.Note(key, () =>
        {
            if (node.Exists()) node.Tag = before;
        });
    }
}

public abstract class AAlbumTask : ATagTask
{
    SharedTaggedTransform? _episodeAlbumTaggedTransform = null;

    /// <summary>Returns the album with the given tag, or else the one that is open.</summary>
    protected UIEpisodeAlbum? Find()
    {
        var album = _episodeAlbumTaggedTransform is { } tagged ? tagged.GetTransform(Tree)?.Get<UIEpisodeAlbum>()
            : (Screens.Top as PopupData)?.Popup as UIEpisodeAlbum;
        if (album is null) Log.Error("Tutorial", "Not found UIEpisodeAlbum");
        return album;
    }

    /// <summary>Returns `episodeID`, or the ID of the player's current island if `episodeID` is 0.</summary>
    protected static int IslandOr(int episodeID) => episodeID != 0 ? episodeID : Global.Player?.MergeData?.currentEpisodeID ?? 1;
}

/// <summary>Scrolls the album to this card. The album also begins with this card when it opens the next time.</summary>
public sealed class ChangeAlbumBoardListFocus : AAlbumTask
{
    /// <summary>Index of the card, from 0. `InvalidIndex`: the card of the player's current island.</summary>
    SharedValue<int> _targetUnitIndex = Numbers.InvalidIndex;

    protected override void OnStart()
    {
        var index = _targetUnitIndex.Get(Tree) is >= 0 and var wanted ? wanted : IslandOr(0) - 1;
        Global.ChangeNotes(notes => notes.albumScrollUnitIndex = index);
        Find()?.SetFocusAlbumBoardListByIndex(index);
    }
}

/// <summary>Gives the card of an island the tag AlbumUnitCell.</summary>
public sealed class FocusAlbumUnitCell : AAlbumTask
{
    SharedValue<int> _targetID = 0;

    protected override void OnStart()
    {
        Tree.GiveBack(nameof(FocusAlbumUnitCell));
        if (Find()?.GetAlbumBoardUnitCell(IslandOr(_targetID.Get(Tree))) is { } card) Mark(card.Node, "AlbumUnitCell", nameof(FocusAlbumUnitCell));
        else Status = TreeStatus.Failure;
    }
}

public sealed class UnFocusAlbumUnitCell : ATreeTask
{
    protected override void OnStart() => Tree.GiveBack(nameof(FocusAlbumUnitCell));
}

/// <summary>Gives a square of the open bingo board a tag.</summary>
public sealed class SetBingoBoardCellTaggedTransform : ATagTask
{
    SharedCoord _bingoCoord = new(Coord.zero);
    SharedText _tag = null!;

    protected override void OnStart()
    {
        var coord = _bingoCoord.Get(Tree);
        if (BingoSquare.Find(coord) is { } square) Mark(square, _tag.Get(Tree), (nameof(SetBingoBoardCellTaggedTransform), coord));
        else Status = TreeStatus.Failure;
    }
}

public sealed class ResetBingoBoardCellTaggedTransform : ATreeTask
{
    SharedCoord _bingoCoord = new(Coord.zero);

    protected override void OnStart()
    {
        var coord = _bingoCoord.Get(Tree);
        if (BingoSquare.Find(coord) is null) Status = TreeStatus.Failure;
        else Tree.GiveBack((nameof(SetBingoBoardCellTaggedTransform), coord));
    }
}

static class BingoSquare
{
    internal static Node? Find(Coord coord) =>
        PopupManager.I.GetPopupData(PopupID.BingoMission)?.Popup is UIBingoMission bingo ? bingo.GetCell(coord) : null;
}
