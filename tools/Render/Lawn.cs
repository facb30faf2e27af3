using Fernwick;

namespace Render;

/// The merge board of an episode as it begins, with all its lids or without.
sealed class Lawn(int episodeID)
{
    const float Frame = 1 / 60f;

    public bool IsOpen { get; set; }

    public byte[] Draw(Vector2 size, float time)
    {
        using var world = new World(1);
        GameApp.Prepare(world);
        world.Screen.Size = size;
        var launcher = Template.Get("Scenes/OneMerge").Instantiate(world).Require<MergeSelfLauncher>();
        launcher.EpisodeID = episodeID;
        while (!launcher.IsReady)
        {
            world.Step(Frame);
            Thread.Sleep(1);
        }
        if (IsOpen)
        {
            var record = Global.ServerUserInfo!.MergeInfo!;
            record.mergeCoverElementDataList.Clear();
            foreach (var cell in record.mergeBoardData.mergeBoardCellDataList) cell.coverElementUID = 0;
            Global.MergeSystemLocalLogic.RestartMergeSystem();
        }
        for (var passed = 0f; passed <= time; passed += Frame) world.Step(Frame);
        using var strip = new Strip(size, 1);
        strip.Add(world);
        return strip.ToPng();
    }
}
