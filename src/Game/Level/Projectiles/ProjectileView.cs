namespace Fernwick;

/// <summary>The visible part of a projectile. Before the flight it may belong to the element that will send it off.</summary>
public sealed class ProjectileView : Component
{
    readonly record struct SpriteRendererInfo(Drawable Renderer, int SortingLayer);

    SpriteRendererInfo[] _spriteRendererInfos = [];

    protected override void OnCreate() =>
        _spriteRendererInfos = [.. Node.FindAll<Drawable>().Select(static renderer => new SpriteRendererInfo(renderer, renderer.SortingLayer))];

    public void Init()
    {
        ResetLayer();
        ResetSortingLayer();
    }

    public void SetLayer(int layer) => Node.Layer = layer;
    public void ResetLayer() => Node.Layer = RenderLayers.Default;

    public void ResetSortingLayer()
    {
        foreach (var info in _spriteRendererInfos) info.Renderer.SortingLayer = info.SortingLayer;
    }

    public void ChangeSortingLayer(int from, int to)
    {
        foreach (var info in _spriteRendererInfos) if (info.Renderer.SortingLayer == from) info.Renderer.SortingLayer = to;
    }

    public void ChangeSortingLayer(int[] from, int[] to)
    {
        for (var i = 0; i < Math.Min(from.Length, to.Length); i++) ChangeSortingLayer(from[i], to[i]);
    }

    public new void Destroy() => Node.Destroy();
}
