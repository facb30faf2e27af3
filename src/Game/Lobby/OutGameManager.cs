namespace Fernwick;

/// The fair: what lies behind the lobby, and its music.
public sealed class OutGameManager : SingletonComponent<OutGameManager>
{
    TweenAnimation _fade = null!;

    /// From the sky to the bushes in front, and how far each moves to both sides.
    readonly List<Node> _layers = [];
    readonly List<float> _sways = [];

    public string CurrBgmName { get; private set; } = "";

    protected override void OnCreate()
    {
        base.OnCreate();
        _fade.Completed += Disable;
        Global.I?.LevelEntered += OnLevelEntered;
    }

    protected override void OnDestroy()
    {
        Global.I?.LevelEntered -= OnLevelEntered;
        base.OnDestroy();
    }

    /// What lies behind the lobby shows through more and more, until it is gone. Behind other pages nobody saw it.
    void OnLevelEntered()
    {
        if (PageManager.I.GetCurrPageData() is { PageID: not PageID.NewLobby }) Disable();
        else _fade.Restart();
    }

    public void Enable()
    {
        _fade.Rewind();
        Node.Active = true;
    }

    public void Disable() => Node.Active = false;

    /// From -1 at the first panel to 1 at the last one.
    public void Sway(float position)
    {
        for (var i = 0; i < _layers.Count; i++)
            _layers[i].Rect!.AnchoredPosition = _layers[i].Rect!.AnchoredPosition with { X = -position * _sways[i] };
    }

    public void PlayBgm(string bgmName)
    {
        if (CurrBgmName != bgmName) StopBgm();
        CurrBgmName = bgmName;
        if (!World.Sounds.IsPlaying(bgmName)) World.Sounds.Play(bgmName);
    }

    /// The name stays, so that it can go on.
    public void StopBgm()
    {
        if (CurrBgmName != "") World.Sounds.Stop(CurrBgmName);
    }
}
