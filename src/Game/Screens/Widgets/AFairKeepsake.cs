namespace Fernwick;

/// Something at the fair that shows what the player has made. What is new there has a small feast as soon as nothing lies before it.
public abstract class AFairKeepsake : Component
{
    /// From out of sight.
    const float DropHeight = 1500, DropWait = 0.25f, DropSeconds = 0.4f;

    PlayerRecord? _shown, _seen, _beforeShopping;

    protected override void OnEnable()
    {
        UpdateManager.I?.AddDistributedUpdateFunction(Look);
        Refresh();
    }

    protected override void OnDisable() => UpdateManager.I?.RemoveDistributedUpdateFunction(Look);

    void Look()
    {
        var isSettled = _shown == Global.Player?.Record;
        Refresh();
        if (LobbyState.I?.Mode != LobbyState.Main) return;
        _beforeShopping = IsShopping ? _beforeShopping ?? _shown : null;
        if (_shown == _seen) return;
        if (LobbyState.IsClear) Welcome();
        else if (isSettled && !UIManager.IsDimmerEnabled() && MayComeForward) ComeForward();
    }

    void Welcome()
    {
        if (_seen is not null) Welcome(_shown!, _seen);
        _seen = _shown;
        if (_beforeShopping is not null) _beforeShopping = _shown;
    }

    /// Things for the fair are bought or finished in what lies over it.
    protected virtual bool IsShopping => false;

    /// That would step aside now, so that they are seen.
    protected virtual bool MayComeForward => false;
    protected virtual bool HasNews(PlayerRecord record, PlayerRecord before) => false;

    /// Whoever has just bought something for the fair sees it there at once.
    public void ComeForward()
    {
        Refresh();
        if (LobbyState.I?.Mode == LobbyState.Main && !PageManager.I.IsCurtainDrawn && _beforeShopping is not null
            && HasNews(_shown!, _beforeShopping))
            PopupManager.I.Push(PopupID.FairView, (Action)Welcome);
    }

    /// What has come while the player was away.
    public void WelcomeSince(PlayerRecord before)
    {
        Refresh();
        _seen ??= before;
        Welcome();
    }

    /// Only a deed changes anything.
    void Refresh()
    {
        if (Global.Player?.Record is { } record && record != _shown) Show(_shown = record);
    }

    protected abstract void Show(PlayerRecord record);

    /// What has come since the player saw the fair last.
    protected abstract void Welcome(PlayerRecord record, PlayerRecord before);

    /// Without one, its place is empty.
    protected static void Show(Node place, Image image, Picture? picture)
    {
        place.Active = picture is not null;
        if (picture is not null) image.Picture = picture;
    }

    /// From above into its place.
    protected static void Drop(Node place)
    {
        place.World.Tweens.Kill(place, complete: true);
        var rest = place.Rect!.AnchoredPosition;
        place.Rect.AnchoredPosition += new Vector2(0, DropHeight);
        place.Sequence().Id(place).AppendWait(DropWait).Append(place.MoveAnchoredTo(rest, DropSeconds).Ease(Ease.InQuad))
            .Append(() => Cheer(place));
    }

    public static void Cheer(Node place)
    {
        place.Sequence().Append(place.ScaleTo(0.6f, 0)).Append(place.ScaleTo(1, 0.45f).Ease(Ease.OutBack));
        Template.Get("Effect/Reward/Confetti").Instantiate(place.World, UIManager.I.EffectParent).WorldPosition = place.Rect!.WorldBox.Center;
        place.World.Sounds.Play("sfx_common_complete");
    }
}
