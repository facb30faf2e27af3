namespace Fernwick;

/// <summary>Something at the fair that shows what the player has made. New things are celebrated as soon as nothing covers the fair.</summary>
public abstract class AFairKeepsake : Component
{
    /// <summary>New things wait out of sight, `DropHeight` above their place, for `DropWait` seconds. Then they fall for `DropSeconds`.</summary>
    const float DropHeight = 1500, DropWait = 0.25f, DropSeconds = 0.4f;

    PlayerRecord? _shown, _seen, _beforeShopping;

    protected override void OnEnable()
    {
        UpdateManager.I?.AddDistributedUpdateFunction(CheckNews);
        Refresh();
    }

    protected override void OnDisable() => UpdateManager.I?.RemoveDistributedUpdateFunction(CheckNews);

    void CheckNews()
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

    /// <summary>True while a popup is open in which the player buys or finishes things for the fair.</summary>
    protected virtual bool IsShopping => false;

    /// <summary>True if the popup in which the player shops would step aside now to show the new thing.</summary>
    protected virtual bool MayComeForward => false;
    protected virtual bool HasNews(PlayerRecord record, PlayerRecord before) => false;

    /// <summary>Shows at once what the player has just bought or finished for the fair.</summary>
    public void ComeForward()
    {
        Refresh();
        if (LobbyState.I?.Mode == LobbyState.Main && !PageManager.I.IsCurtainDrawn && _beforeShopping is not null
            && HasNews(_shown!, _beforeShopping))
            PopupManager.I.Push(PopupID.FairView, (Action)Welcome);
    }

    /// <summary>Celebrates the things that have come to the fair since this state of the record.</summary>
    public void WelcomeSince(PlayerRecord before)
    {
        Refresh();
        _seen ??= before;
        Welcome();
    }

    /// <summary>Shows the player's record if it has changed. Each change makes a new object, so it is enough to compare references.</summary>
    void Refresh()
    {
        if (Global.Player?.Record is { } record && record != _shown) Show(_shown = record);
    }

    protected abstract void Show(PlayerRecord record);

    /// <summary>Celebrates what has come since the player last saw the fair.</summary>
    protected abstract void Welcome(PlayerRecord record, PlayerRecord before);

    /// <summary>Hides the place if there is no picture.</summary>
    protected static void Show(Node place, Image image, Picture? picture)
    {
        place.Active = picture is not null;
        if (picture is not null) image.Picture = picture;
    }

    /// <summary>Lets a thing fall into its place from above.</summary>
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
