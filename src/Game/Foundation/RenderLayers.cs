namespace Fernwick;

/// <summary>Layers that a camera can draw or leave out.</summary>
public static class RenderLayers
{
    public static readonly int Default = Layers.Find("Default");
    public static readonly int OverUI = Layers.Find("OverUI");
}
