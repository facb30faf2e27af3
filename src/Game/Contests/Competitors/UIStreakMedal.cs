namespace Fernwick;

/// <summary>Medal with the number of races won in a row, or of leagues in a row that ended among the first three. The medal grows with each of them,
/// and breaks after a worse result.</summary>
public sealed class UIStreakMedal : Component
{
    const float AppearSeconds = 0.45f, GrowSeconds = 0.5f, Growth = 1.35f, ShakeSeconds = 0.5f, ShakeAngle = 12, RestSeconds = 0.6f;

    Image _medal = null!;
    Text _txtCount = null!;

    public void SetInfo(int victories, bool isBroken = false)
    {
        World.Tweens.Kill(this);
        (Node.Scale, Node.Rotation) = (Vector2.One, 0);
        _medal.Picture = Picture.Get(isBroken ? "events/streak_medal_broken" : "events/streak_medal");
        _txtCount.Value = victories > 0 && !isBroken ? $"{victories}" : "";
    }

    /// <summary>Lets the medal grow to its full size. Called at the beginning of a race.</summary>
    public Tween Appear()
    {
        Node.Scale = Vector2.Zero;
        return Node.ScaleTo(1, AppearSeconds).Ease(Ease.OutBack).Id(this);
    }

    /// <summary>Lets a star fly from the chest at the goal to the medal. `count`: called when the star arrives, to raise the number.</summary>
    public IEnumerator<Wait> ProcessWin(Vector2 from, Action count)
    {
        yield return UIFlyingIcon.Fly(Picture.Get("ui/star"), from, _medal.Node);
        count();
        World.Sounds.Play("sfx_winningStreak_up");
        yield return Node.ScaleTo(Growth, GrowSeconds / 3).Ease(Ease.OutQuad).Id(this);
        yield return Node.ScaleTo(1, GrowSeconds).Ease(Ease.OutBack).Id(this);
    }

    public IEnumerator<Wait> ProcessBreak()
    {
        yield return Node.Count(0, 1, ShakeSeconds, part => Node.Rotation = ShakeAngle * part * MathF.Sin(part * MathF.Tau * 4)).Id(this);
        SetInfo(0, isBroken: true);
        World.Sounds.Play("sfx_levelFailure_winningStreakOff");
        yield return Node.ScaleTo(new Vector2(1.15f, 0.85f), 0.08f).Id(this);
        yield return Node.ScaleTo(1, 0.25f).Ease(Ease.OutBack).Id(this);
        yield return Wait.Seconds(RestSeconds);
    }
}
