namespace Fernwick;

/// <summary>An icon that flies to its counter, or to the thing that it belongs to.</summary>
public sealed class UIFlyingIcon : AFlyingIcon
{
    const float PunchSeconds = 0.25f, Punch = 1.08f;

    Action? _arrived;

    /// <summary>Flights end at once when a popup opens: icons must not cross it.</summary>
    protected override void OnEnable() => PopupManager.I?.OnPushedPopup += Land;
    protected override void OnDisable() => PopupManager.I?.OnPushedPopup -= Land;

    internal static UIFlyingIcon Make(Picture picture)
    {
        var icon = Template.Get("UI/Common/FlyingReward").Instantiate(World.Current, UIManager.I.EffectParent);
        icon.Require<Image>().Picture = picture;
        return icon.Require<UIFlyingIcon>();
    }

    /// <summary>Flies to something without a number, which hops when the icon arrives.</summary>
    public static Routine Fly(Picture picture, Vector2 from, Node target)
    {
        return Make(picture).MoveTo(from, target.WorldPosition, 0, 1, () =>
        {
            if (!target.Exists()) return;
            Template.Get("Effect/Reward/particle_ui_getReward").Instantiate(target.World, target);
            target.Sequence().Append(target.ScaleTo(Punch, PunchSeconds / 2)).Append(target.ScaleTo(1, PunchSeconds / 2));
        });
    }

    /// <summary>True while icons fly. They would cross a popup that opens now.</summary>
    public static bool IsAnyUnderWay => UIManager.I.EffectParent.Find<UIFlyingIcon>(false) is not null;

    public Routine MoveTo(Vector2 from, Vector2 to, int index, int count, Action arrived)
    {
        _arrived = arrived;
        return StartRoutine(Process(from, to, index, count));
    }

    IEnumerator<Wait> Process(Vector2 from, Vector2 to, int index, int count)
    {
        var flight = StartRoutine(Fly(from, to, new(index, count, HasOwnBow: true, StartScale: 1.2f, EndScale: 0.7f)));
        // A touch ends the flight for players who have to wait for it.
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
