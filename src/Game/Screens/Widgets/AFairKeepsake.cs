namespace Fernwick;

/// Something at the fair that shows what the player has made. What is new there has a small feast as soon as nothing lies before it.
public abstract class AFairKeepsake : Component
{
    PlayerRecord? _shown, _seen;

    protected override void OnEnable()
    {
        UpdateManager.I?.AddDistributedUpdateFunction(Look);
        Refresh();
    }

    protected override void OnDisable() => UpdateManager.I?.RemoveDistributedUpdateFunction(Look);

    void Look()
    {
        Refresh();
        if (_shown == _seen || LobbyState.I?.Mode != LobbyState.Main || !LobbyState.IsClear) return;
        if (_seen is not null) Welcome(_shown!, _seen);
        _seen = _shown;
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

    public static void Cheer(Node place)
    {
        place.Sequence().Append(place.ScaleTo(0.6f, 0)).Append(place.ScaleTo(1, 0.45f).Ease(Ease.OutBack));
        Template.Get("Effect/Reward/Confetti").Instantiate(place.World, UIManager.I.EffectParent).WorldPosition = place.Rect!.WorldBox.Center;
        place.World.Sounds.Play("sfx_common_complete");
    }
}
