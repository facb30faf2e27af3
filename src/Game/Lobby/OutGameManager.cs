namespace Fernwick;

/// <summary>The fair behind the lobby, and its music.</summary>
public sealed class OutGameManager : SingletonComponent<OutGameManager>
{
    /// <summary>Distance at which a touch beside a thing still hits it, in units of the screen: the wheel, for example, is mostly gaps.</summary>
    const float Finger = 44;

    TweenAnimation _fade = null!;

    /// <summary>`_layers`: the layers of the fair, from the sky to the bushes in front. `_sways`: how far each layer moves to both sides.</summary>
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

    /// <summary>Fades the fair out when a level opens. Hides it at once if another page covers it, and before a level of the carnival.</summary>
    void OnLevelEntered()
    {
        if (PageManager.I.GetCurrPageData() is { PageID: not PageID.NewLobby }
            || World.Get<InGameManager>().StartInfo.levelCategoryID == LevelCategory.GrandCarnival) Disable();
        else _fade.Restart();
    }

    public void Enable()
    {
        _fade.Rewind();
        Node.Active = true;
    }

    public void Disable() => Node.Active = false;

    /// <summary>`position`: from -1 at the first panel to 1 at the last one.</summary>
    public void Sway(float position)
    {
        for (var i = 0; i < _layers.Count; i++)
            _layers[i].Rect!.AnchoredPosition = _layers[i].Rect!.AnchoredPosition with { X = -position * _sways[i] };
    }

    /// <summary>Called for a touch on the fair. Lets the touched layer hop, with sparks at the finger.
    /// In the sky, a touch only starts rockets at New Year.</summary>
    public void Touch(Vector2 position)
    {
        if (Node.Find<FairDecoration>()!.TryOpen(position) || Node.FindAll<AFairGuest>().Exists(guest => guest.TryGreet(position))) return;
        if (FindAt(position) is not { } layer)
        {
            if (Node.Find<NewYearFireworks>()!.TryRise(position)) World.Sounds.Play("sfx_skill_firecracker_launch");
            return;
        }
        World.Tweens.Kill(this, complete: true);
        layer.Shake(new(0, 9), 0.3f).Id(this);
        Template.Get("Effect/Reward/particle_ui_getReward").Instantiate(World, UIManager.I.EffectParent).WorldPosition = position;
        World.Sounds.Play("sfx_common_click");
    }

    Node? FindAt(Vector2 position)
    {
        var reach = Finger * UIManager.I.Canvas.Node.Scale.X;
        foreach (var beside in (ReadOnlySpan<Vector2>)[default, new(0, reach), new(reach, 0), new(0, -reach), new(-reach, 0)])
            if (_layers.FindLast(layer => layer != _layers[0] && IsSeenAt(layer, position + beside)) is { } layer) return layer;
        return null;
    }

    static bool IsSeenAt(Node layer, Vector2 position) => layer.FindAll<Image>(false).Exists(image =>
    {
        var (place, box) = (image.Node.ToLocal(position), image.Bounds);
        return image.Picture is { } picture && box.Contains(place) && picture.AlphaAt((place - box.Min) / box.Size * picture.Size) > 0;
    });

    public void PlayBgm(string bgmName)
    {
        if (CurrBgmName != bgmName) StopBgm();
        CurrBgmName = bgmName;
        if (!World.Sounds.IsPlaying(bgmName)) World.Sounds.Play(bgmName);
    }

    /// <summary>Stops the music. `CurrBgmName` stays, so that the same music can begin again.</summary>
    public void StopBgm()
    {
        if (CurrBgmName != "") World.Sounds.Stop(CurrBgmName);
    }
}
