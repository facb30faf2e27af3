namespace Fernwick;

/// Layers that a camera can draw or leave out.
public static class RenderLayers
{
    public static readonly int DEFAULT = Layers.Find("Default");
    public static readonly int OVERUI = Layers.Find("OverUI");
}
