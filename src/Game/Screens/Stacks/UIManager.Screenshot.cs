namespace Fernwick;

public sealed partial class UIManager
{
    /// <summary>Saves a picture of these nodes alone, and opens the folder with it. The path is also shown to the player. `areaRect`: the area to
    /// save; null for the whole screen. The callback gets false first, to hide what would disturb, and true at the end.</summary>
    public void TakeUIScreenshot_WithMakeBackground(IReadOnlyList<Node> targets, Node? areaRect, string screenshotName,
        Action<bool>? setEnableObjectForPrepareScreenshot = null)
    {
        setEnableObjectForPrepareScreenshot?.Invoke(false);
        try
        {
            var folder = World.Get<KeyValueStore>().Folder + CustomLocalSaveManager.Path.ScreenshotDirectory;
            Directory.CreateDirectory(folder);
            SafeFile.Write(Path.Combine(folder, $"{(screenshotName == "" ? "temp" : screenshotName)}.jpg"), Photograph(targets, areaRect));
            World.App.OpenFolder(folder);
            // Show the path, because some computers open no folder, or open it behind the game. Let lines break after each part of the path.
            var place = Path.GetFullPath(folder).Replace(Path.DirectorySeparatorChar.ToString(), Path.DirectorySeparatorChar + "\u200B");
            ToastManager.I.ShowAtTouch(StringDataManager.I.GetString("common.ui_picture_saved", place));
        }
        catch (Exception e)
        {
            Log.Error("UI", "The screenshot could not be saved.", e);
            ToastManager.I.Warn(StringDataManager.I.GetString("common.ui_picture_not_saved"));
        }
        finally
        {
            setEnableObjectForPrepareScreenshot?.Invoke(true);
        }
    }

    byte[] Photograph(IReadOnlyList<Node> targets, Node? areaRect)
    {
        var origins = targets.Select(static node => (node, node.Parent!, node.Index, node.Position, node.Scale)).ToArray();
        try
        {
            foreach (var node in targets) node.SetParent(ScreenshotCanvas.Node, true);
            var size = World.Screen.Size;
            using var surface = new MemorySurface((int)size.X, (int)size.Y);
            using var renderer = new Renderer(World, surface) { Only = ScreenshotCanvas.Camera };
            renderer.Draw();
            return surface.ToJpeg(areaRect?.Rect is { } rect ? ClampToScreen(rect.WorldBox) : null);
        }
        finally
        {
            foreach (var (node, parent, index, position, scale) in origins)
            {
                node.SetParent(parent);
                (node.Index, node.Position, node.Scale) = (index, position, scale);
            }
        }
    }

    Box ClampToScreen(Box area) => Box.FromCorners(Vector2.Max(area.Min, Vector2.Zero), Vector2.Min(area.Max, World.Screen.Size));
}
