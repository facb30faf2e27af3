namespace Fernwick;

/// <summary>A large box in front of the big tent. Touches shake it until it bursts and shows its content.
/// Without touches it opens by itself.</summary>
public sealed class UIFairPresent : Component
{
    const int Knocks = 3;
    const float DropHeight = 1500, DropSeconds = 0.45f, PatienceSeconds = 2.5f, KnockSeconds = 0.25f, ShowSeconds = 1.3f, LeaveSeconds = 0.35f;

    Node _whole = null!, _open = null!, _lid = null!, _rays = null!;
    Image _thing = null!;

    public IEnumerator<Wait> Open(Picture thing)
    {
        _thing.Picture = thing;
        var rest = Node.Rect!.AnchoredPosition;
        Node.Rect.AnchoredPosition = rest + new Vector2(0, DropHeight);
        yield return Node.MoveAnchoredTo(rest, DropSeconds).Ease(Ease.InQuad);
        Knock(1);
        var patience = PatienceSeconds;
        for (var knock = 1; knock <= Knocks; knock++)
        {
            yield return Wait.Seconds(KnockSeconds);
            for (var waited = 0f; waited < patience && !World.Input.WentDown; waited += World.Clock.Delta) yield return Wait.NextFrame;
            // After the first wait without a touch, the box opens without waiting any more.
            if (!World.Input.WentDown) patience = 0;
            Knock(1 + knock * 0.6f);
        }
        Burst();
        yield return Wait.Seconds(ShowSeconds);
        // The thing flies up and away, and then comes down in its place at the fair.
        _rays.Active = false;
        _thing.Node.MoveAnchoredTo(_thing.Node.Rect!.AnchoredPosition + new Vector2(0, DropHeight), LeaveSeconds).Ease(Ease.InBack);
        yield return _open.ScaleTo(0, LeaveSeconds).Ease(Ease.InBack);
    }

    /// <summary>`force` grows with each touch.</summary>
    void Knock(float force)
    {
        World.Sounds.Play("sfx_element_wood_hit");
        World.Tweens.Kill(_whole, complete: true);
        _whole.Sequence().Id(_whole)
            .Append(_whole.ScaleTo(new Vector2(1 + 0.1f * force, 1 - 0.12f * force), KnockSeconds / 3).Ease(Ease.OutQuad))
            .Append(_whole.ScaleTo(1, KnockSeconds * 2).Ease(Ease.OutElastic));
    }

    void Burst()
    {
        World.Sounds.Play("sfx_reward_open");
        (_whole.Active, _open.Active, _lid.Active, _rays.Active, _thing.Node.Active) = (false, true, true, true, true);
        _lid.MoveAnchoredTo(_lid.Rect!.AnchoredPosition + new Vector2(900, 700), 0.6f).Ease(Ease.OutQuad);
        _lid.RotateTo(-200, 0.6f);
        _thing.Node.Sequence().Append(_thing.Node.ScaleTo(0.2f, 0)).Append(_thing.Node.ScaleTo(1, 0.45f).Ease(Ease.OutBack));
        Template.Get("Effect/Reward/Confetti").Instantiate(World, UIManager.I.EffectParent).WorldPosition = _thing.Node.Rect!.WorldBox.Center;
    }
}
