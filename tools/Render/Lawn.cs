using Fernwick;

namespace Render;

/// <summary>Draws the merge board of an island as it is at the start, with its covers or without.</summary>
sealed class Lawn(int episodeID)
{
    const float Frame = 1 / 60f;

    public bool IsOpen { get; set; }

    /// <summary>Cell that is touched after the first picture.</summary>
    public Coord? Tap { get; set; }

    public byte[] Draw(Vector2 size, float time, int pictures)
    {
        using var world = new World(1);
        GameApp.Prepare(world);
        world.Screen.Size = size;
        var launcher = Template.Get("Scenes/OneMerge").Instantiate(world).Require<MergeSelfLauncher>();
        launcher.EpisodeID = episodeID;
        while (!launcher.IsReady)
        {
            // The reason of the failure was already printed.
            if (world.App.HasFailed) Environment.Exit(1);
            world.Step(Frame);
            Thread.Sleep(1);
        }
        if (IsOpen)
        {
            var record = RecordKeeper.I.LoadRecord(RecordKeeper.MakeKey(NotesKeeper.GuestUserID))!;
            record.mergeData.mergeCoverElementDataList.Clear();
            foreach (var cell in record.mergeData.mergeBoardData.mergeBoardCellDataList) cell.coverElementUID = 0;
            Global.UpdatePlayer(record);
            Global.MergePlay.RestartMergeSystem();
        }
        for (var passed = 0f; passed <= 1; passed += Frame) world.Step(Frame);
        using var strip = new Strip(size, pictures);
        strip.Add(world);
        if (Tap is { } coord) Global.MergePlay.CheckTouchArea(coord);
        for (var (picture, passed) = (1, 0f); picture < pictures; picture++)
        {
            for (var due = time * picture / (pictures - 1); passed < due; passed += Frame) world.Step(Frame);
            strip.Add(world);
        }
        return strip.ToPng();
    }
}
