namespace Fernwick;

/// Something on its way to where it is counted, or to whom it belongs.
public sealed class UIFlyingIcon : AFlyingIcon
{
    const float PunchSeconds = 0.25f, Punch = 1.08f;

    Action? _arrived;

    /// It doesn't cross what the player opens meanwhile, but has arrived.
    protected override void OnEnable() => PopupManager.I?.OnPushedPopup += Land;
    protected override void OnDisable() => PopupManager.I?.OnPushedPopup -= Land;

    internal static UIFlyingIcon Make(Picture picture)
    {
        var icon = Template.Get("UI/Common/FlyingReward").Instantiate(World.Current, UIManager.I.EffectParent);
        icon.Require<Image>().Picture = picture;
        return icon.Require<UIFlyingIcon>();
    }

    /// Lands in something that has no number, which hops for it.
    public static Routine Fly(Picture picture, Vector2 from, Node target)
    {
        return Make(picture).MoveTo(from, target.WorldPosition, 0, 1, () =>
        {
            if (!target.Exists()) return;
            Template.Get("Effect/Reward/particle_ui_getReward").Instantiate(target.World, target);
            target.Sequence().Append(target.ScaleTo(Punch, PunchSeconds / 2)).Append(target.ScaleTo(1, PunchSeconds / 2));
        });
    }

    /// What opens meanwhile would be crossed by it.
    public static bool IsAnyUnderWay => UIManager.I.EffectParent.Find<UIFlyingIcon>(false) is not null;

    public Routine MoveTo(Vector2 from, Vector2 to, int index, int count, Action arrived)
    {
        _arrived = arrived;
        return StartRoutine(Process(from, to, index, count));
    }

    IEnumerator<Wait> Process(Vector2 from, Vector2 to, int index, int count)
    {
        var flight = StartRoutine(Fly(from, to, new(index, count, HasOwnBow: true, StartScale: 1.2f, EndScale: 0.7f)));
        // Whoever has to wait for it brings it there with a touch.
        while (flight.IsRunning && !TopDimmer.I.IsTouched) yield return Wait.NextFrame;
        flight.Stop();
        Land(null);
    }

    void Land(PopupData? _)
    {
        Node.Destroy();
        _arrived?.Invoke();
        _arrived = null;
    }
}
