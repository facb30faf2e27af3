namespace Fernwick;

/// What levels and small prizes have brought, to be read for a moment, or until a touch, before it flies to where it is counted.
public sealed class UIGains : Component
{
    const float LookSeconds = 0.7f, SecondsForMore = 0.3f, FadeSeconds = 0.15f, Margin = 90;

    /// That is for so many things.
    const int Few = 2;

    UIRewardRow _row = null!;

    /// Above that place. Nothing of what is 0.
    public static IEnumerator<Wait> Show(Node place, string picture, int amount) => Show(place, ItemsOf(picture, amount));

    public static RewardItem[] ItemsOf(string picture, int amount) => amount > 0 ? [new(Picture.Get(picture), $"+{amount}")] : [];

    /// A prize is new to the player: there is time to see what it is. Who is off to the next level has only a second look at it.
    public static IEnumerator<Wait> Show(Node place, RewardItem[] items, bool isPrize = false)
    {
        if (items.Length == 0) yield break;
        var panel = Template.Get("UI/Common/Gains").Instantiate(place.World, UIManager.I.EffectParent);
        panel.WorldPosition = place.WorldPosition;
        var row = panel.Require<UIGains>()._row;
        row.SetInfo(items);
        panel.Rect!.Size = panel.Rect.Size with { X = row.Width + Margin };
        yield return Wait.For(TopDimmer.I.WaitUnlessTouched(isPrize && !PageManager.I.IsCurtainDrawn ? Reading.SecondsFor(things: items.Length)
            : (isPrize ? 2 : 1) * LookSeconds + Math.Max(0, items.Length - Few) * SecondsForMore));
        panel.Require<Group>().FadeTo(0, FadeSeconds).OnComplete(panel.Destroy);
    }
}
