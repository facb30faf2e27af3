namespace Fernwick;

/// <summary>Packs the cells of a puzzle into bits, for the record. Each cell takes as many bits as the number of cells needs: 5 for 16 cells. An
/// empty cell has all its bits set.</summary>
public static class PackedPuzzles
{
    public static List<int> EncryptPuzzleData(List<int> puzzlePieceIndexListInCell, int episodeID)
    {
        if (!TryGetPuzzleSize(episodeID, out var cells, out var width)) throw new InvalidOperationException($"Invalid EpisodeID : {episodeID}");
        var words = new int[cells * width / 32 + 1];
        for (var bit = 0; bit < Math.Min(cells, puzzlePieceIndexListInCell.Count) * width; bit++)
            words[bit / 32] |= (puzzlePieceIndexListInCell[bit / width] >> bit % width & 1) << bit % 32;
        return [.. words];
    }

    /// <summary>Returns an empty list if there is nothing to unpack, or if this version doesn't know the episode.</summary>
    public static List<int> DecryptPuzzleData(List<int> encryptList, int episodeID)
    {
        if (encryptList.Count == 0 || !TryGetPuzzleSize(episodeID, out var cells, out var width)) return [];
        var pieces = new int[cells];
        for (var bit = 0; bit < Math.Min(cells * width, encryptList.Count * 32); bit++)
            pieces[bit / width] |= (encryptList[bit / 32] >> bit % 32 & 1) << bit % width;
        var none = (1 << width) - 1;
        return [.. pieces.Select(piece => piece == none ? Numbers.InvalidIndex : piece)];
    }

    static bool TryGetPuzzleSize(int episodeID, out int cells, out int width)
    {
        var row = DataManager.I.GetEpisodeData(episodeID);
        cells = row is null ? 0 : row.puzzleWidth * row.puzzleHeight;
        width = BitOperations.Log2((uint)cells) + 1;
        if (row is null) Log.Error("Record", $"Invalid EpisodeID : {episodeID}");
        return row is not null;
    }
}
