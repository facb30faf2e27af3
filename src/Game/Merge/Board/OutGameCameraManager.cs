namespace Fernwick;

/// Shows the merge board. The fair lies behind it, and the board comes nearer from there.
public sealed class OutGameCameraManager : Component
{
    /// How much smaller the board is where it comes from.
    const float LobbyZoom = 0.8f, ZoomSeconds = 0.45f;

    Camera _camera_Merge = null!;
    Node _merge = null!;
    Group _group = null!;
    float _zoom = 1;

    public Camera Camera_Merge => _camera_Merge;

    protected override void OnEnable()
    {
        World.Screen.Resized += Fit;
        Fit();
    }

    protected override void OnDisable() => World.Screen.Resized -= Fit;

    /// A unit of the board is one of the pages over it.
    void Fit() => _camera_Merge.Size = World.Screen.Size.Y / (2 * _zoom);

    public void ResetPos() => _camera_Merge.Node.WorldPosition = World.Screen.Size / 2;

    /// Into merge mode.
    public Wait PlayTweenCameraMoveIn()
    {
        _merge.Active = true;
        return Zoom(LobbyZoom, 1, 0, 1, null);
    }

    /// Back to the fair.
    public Wait PlayTweenCameraMoveOut() => Zoom(1, LobbyZoom, 1, 0, () => _merge.Active = false);

    /// The board is there or gone at once.
    public void SetCameraSizeWithoutTween(bool isMergeMode)
    {
        World.Tweens.Kill(this);
        Show(1, 1);
        _merge.Active = isMergeMode;
    }

    Tween Zoom(float fromZoom, float toZoom, float fromAlpha, float toAlpha, Action? onEnd)
    {
        World.Tweens.Kill(this);
        return Node.Count(0, 1, ZoomSeconds, part => Show(float.Lerp(fromZoom, toZoom, part), float.Lerp(fromAlpha, toAlpha, part))).Ease(Ease.InOutQuad).Id(this).OnComplete(() => onEnd?.Invoke());
    }

    void Show(float zoom, float alpha)
    {
        (_zoom, _group.Alpha) = (zoom, alpha);
        Fit();
    }
}
