namespace Fernwick;

/// <summary>Switches between the fair and the merge board. The board zooms in, and the fair is hidden once the board covers it.</summary>
public sealed class OutGameCameraManager : Component
{
    /// <summary>`LobbyZoom`: scale of the board at the beginning of the zoom.</summary>
    const float LobbyZoom = 0.8f, ZoomSeconds = 0.45f;

    readonly Camera _camera_Merge = null!;
    readonly Node _merge = null!, _sky = null!;
    readonly Group _group = null!;

    /// <summary>Root of the fair; null if the board is shown without the fair.</summary>
    readonly Node? _fair = null;
    float _zoom = 1;

    public Camera Camera_Merge => _camera_Merge;

    protected override void OnEnable()
    {
        World.Screen.Resized += Fit;
        Fit();
    }

    protected override void OnDisable() => World.Screen.Resized -= Fit;

    /// <summary>Makes a unit of the board as large as a unit of the pages over it.</summary>
    void Fit() => _camera_Merge.Size = World.Screen.Size.Y / (2 * _zoom);

    public void ResetPos() => _camera_Merge.Node.WorldPosition = World.Screen.Size / 2;

    /// <summary>Zooms from the fair to the board.</summary>
    public Wait PlayTweenCameraMoveIn()
    {
        _merge.Active = true;
        return Zoom(LobbyZoom, 1, 0, 1, true);
    }

    /// <summary>Zooms from the board back to the fair.</summary>
    public Wait PlayTweenCameraMoveOut()
    {
        ShowFair(true);
        return Zoom(1, LobbyZoom, 1, 0, false);
    }

    /// <summary>Shows or hides the board at once.</summary>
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
        // Keep the size of the sky, which is far away: only the island comes nearer.
        _sky.Scale = new(1 / zoom);
        Fit();
    }
}
