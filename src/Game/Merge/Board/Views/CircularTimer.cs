namespace Fernwick;

/// <summary>A disc that fills during the waiting time of an element.</summary>
public sealed class CircularTimer : Component
{
    /// <summary>Number of steps in which the disc fills. Each step needs its own shader, so a step for every frame would be too much.</summary>
    const int Steps = 360;

    Sprite _spriteTimer = null!;
    readonly Sprite[] _spriteRenderers = [];
    long _startTicks, _endTicks;

    public event Action? OnEndAction;

    public void SetTimes(long startTicks, long endTicks) => (_startTicks, _endTicks) = (startTicks, endTicks);

    public void SetSortingOrder(int order)
    {
        for (var i = 0; i < _spriteRenderers.Length; i++) _spriteRenderers[i].SortingOrder = order + i + 1;
    }

    protected override void OnUpdate()
    {
        var part = Math.Clamp((float)(GameTimeManager.UtcNow.Ticks - _startTicks) / Math.Max(_endTicks - _startTicks, 1), 0, 1);
        _spriteTimer.Material!.Set("_FillAmount", MathF.Floor(part * Steps) / Steps);
        if (part < 1) return;
        var onEnd = OnEndAction;
        OnEndAction = null;
        onEnd?.Invoke();
    }
}
