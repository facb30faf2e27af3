namespace Fernwick;

/// <summary>Shows the gains of levels and small prizes before they fly to their counters: for a moment, or until a touch.</summary>
public sealed class UIGains : Component
{
    const float LookSeconds = 0.7f, SecondsForMore = 0.3f, FadeSeconds = 0.15f, Margin = 90;

    /// <summary>Number of things that can be read in `LookSeconds`.</summary>
    const int Few = 2;

    UIRewardRow _row = null!;

    /// <summary>Shows an amount above this place; nothing if the amount is 0.</summary>
    public static IEnumerator<Wait> Show(Node place, string picture, int amount) => Show(place, ItemsOf(picture, amount));

    public static RewardItem[] ItemsOf(string picture, int amount) => amount > 0 ? [new(Picture.Get(picture), $"+{amount}")] : [];

    /// <summary>Shows things above this place. Prizes are new to the player, so they stay longer,
    /// but only twice as long on the way to the next level.</summary>
    public static IEnumerator<Wait> Show(Node place, RewardItem[] items, bool isPrize = false)
    {
        if (items.Length == 0) yield break;
        var panel = Template.Get("UI/Common/Gains").Instantiate(place.World, UIManager.I.EffectParent);
        panel.WorldPosition = place.WorldPosition;
        var row = panel.Require<UIGains>()._row;
        row.SetInfo(items);
        panel.Rect!.Size = panel.Rect.Size with { X = row.Width + Margin };
        ToastManager.I?.RiseAbove(UIManager.I.EffectParent.ToWorld(panel.Position + new Vector2(0, panel.Rect.Size.Y)));
        yield return Wait.For(TopDimmer.I.WaitUnlessTouched(isPrize && !PageManager.I.IsCurtainDrawn ? Reading.SecondsFor(things: items.Length)
            : (isPrize ? 2 : 1) * LookSeconds + Math.Max(0, items.Length - Few) * SecondsForMore));
        panel.Require<Group>().FadeTo(0, FadeSeconds).OnComplete(panel.Destroy);
    }
}
