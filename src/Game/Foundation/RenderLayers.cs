namespace Fernwick;

/// What a camera draws or leaves out.
public static class RenderLayers
{
    public static readonly int DEFAULT = Layers.Find("Default");
    public static readonly int OVERUI = Layers.Find("OverUI");
}
