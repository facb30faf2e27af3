namespace Fernwick;

/// <summary>Plays all tweens on this node one after the other.</summary>
public sealed class TweenSequence : Component
{
    Tween _sequence;

    /// <summary>Plays the tweens, from the start if they are playing already.</summary>
    public Tween Play(Action? onComplete = null)
    {
        _sequence.Kill();
        _sequence = Node.Sequence();
        foreach (var component in Node.Components) if (component is TweenAnimation step) _sequence.Append(step.Build().Play());
        return onComplete is null ? _sequence : _sequence.OnComplete(onComplete);
    }
}
