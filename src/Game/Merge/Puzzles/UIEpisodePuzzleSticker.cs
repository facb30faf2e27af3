namespace Fernwick;

/// <summary>A sticker on a finished puzzle, with the first building of the island.</summary>
public sealed class UIEpisodePuzzleSticker : Component
{
    Image _icon = null!;

    public void SetInfo(int episodeID)
    {
        var tables = Global.MergeHost.MergeChains;
        if (tables.GetGoals(episodeID) is [var first, ..])
            _icon.Picture = Picture.Get($"merge/{DataManager.I.GetMergeElementData(tables.GetGoalElementID(first.lockedGoalElementID))?.imageName}");
    }
}
