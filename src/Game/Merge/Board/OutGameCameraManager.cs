namespace Fernwick;

/// Shows the merge board in place of the fair: it comes nearer, and the fair is left out once it is covered.
public sealed class OutGameCameraManager : Component
{
    /// How much smaller the board is where it comes from.
    const float LobbyZoom = 0.8f, ZoomSeconds = 0.45f;

    readonly Camera _camera_Merge = null!;
    readonly Node _merge = null!, _sky = null!;
    readonly Group _group = null!;

    /// None when the board is shown alone.
    readonly Node? _fair = null;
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
        return Zoom(LobbyZoom, 1, 0, 1, true);
    }

    /// Back to the fair.
    public Wait PlayTweenCameraMoveOut()
    {
        ShowFair(true);
        return Zoom(1, LobbyZoom, 1, 0, false);
    }

    /// The board is there or gone at once.
    public void SetCameraSizeWithoutTween(bool isMergeMode)
    {
        World.Tweens.Kill(this);
        Show(1, 1);
        _merge.Active = isMergeMode;
        ShowFair(!isMergeMode);
    }

    Tween Zoom(float fromZoom, float toZoom, float fromAlpha, float toAlpha, bool isMergeMode)
    {
        World.Tweens.Kill(this);
        return Node.Count(0, 1, ZoomSeconds, part => Show(float.Lerp(fromZoom, toZoom, part), float.Lerp(fromAlpha, toAlpha, part)))
            .Ease(Ease.InOutQuad).Id(this)
            .OnComplete(() => SetCameraSizeWithoutTween(isMergeMode));
    }

    void ShowFair(bool isShown)
    {
        if (_fair is not null) _fair.Active = isShown;
    }

    void Show(float zoom, float alpha)
    {
        (_zoom, _group.Alpha) = (zoom, alpha);
        // It is far away: only the island comes nearer.
        _sky.Scale = new(1 / zoom);
        Fit();
    }
}
