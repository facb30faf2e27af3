namespace Fernwick;

/// What levels have brought, to be read for a moment, or until a touch, before it flies to where it is counted.
public sealed class UIGains : Component
{
    const float LookSeconds = 0.7f, FadeSeconds = 0.15f, Margin = 90;

    UIRewardRow _row = null!;

    /// Above that place. Nothing of what is 0.
    public static IEnumerator<Wait> Show(Node place, params (string Picture, int Amount)[] gains)
    {
        var items = gains.Where(static gain => gain.Amount > 0)
            .Select(static gain => new RewardItem(Picture.Get(gain.Picture), $"+{gain.Amount}")).ToArray();
        if (items.Length == 0) yield break;
        var panel = Template.Get("UI/Common/Gains").Instantiate(place.World, UIManager.I.EffectParent);
        panel.WorldPosition = place.WorldPosition;
        var row = panel.Require<UIGains>()._row;
        row.SetInfo(items);
        panel.Rect!.Size = panel.Rect.Size with { X = row.Width + Margin };
        yield return Wait.For(TopDimmer.I.WaitUnlessTouched(LookSeconds));
        panel.Require<Group>().FadeTo(0, FadeSeconds).OnComplete(panel.Destroy);
    }
}
