namespace Fernwick;

/// <summary>Shows the power-ups that the player takes along, until they fly to their cells.</summary>
public sealed class UIPrePlayBoosterBucket : Component
{
    const float FadeSeconds = 0.2f;

    /// <summary>One image for each power-up that fits into a level at its start. Those in use stand side by side.</summary>
    readonly List<Image> _units = [];
    readonly List<(PrePlayBoosterType Type, Node Unit)> _waiting = [];

    Group Group => field ??= Node.Require<Group>();

    public void SetInfo(IReadOnlyList<PrePlayBoosterType> types)
    {
        World.Tweens.Kill(this);
        Node.Active = true;
        Group.Alpha = 1;
        _waiting.Clear();
        for (var i = 0; i < _units.Count; i++)
        {
            _units[i].Node.Active = i < types.Count;
            if (i >= types.Count) continue;
            _units[i].Picture = PrePlayBoosterPictures.Of(types[i]);
            _units[i].Node.Scale = Vector2.One;
            _waiting.Add((types[i], _units[i].Node));
        }
        Node.Scale = new(0.6f);
        Node.ScaleTo(1, FadeSeconds).Ease(Ease.OutBack).Id(this);
    }

    public void Disable()
    {
        World.Tweens.Kill(this);
        Node.Active = false;
    }

    public IEnumerator<Wait> Fly(PrePlayBoosterType type, Node parent, Vector2 target)
    {
        var index = _waiting.FindIndex(waiting => waiting.Type == type);
        if (index < 0) yield break;
        var unit = _waiting[index].Unit;
        _waiting.RemoveAt(index);
        // Scale it to zero instead of hiding it: the others must stay in their places.
        unit.Scale = Vector2.Zero;
        if (_waiting.Count == 0) Group.FadeTo(0, FadeSeconds).Id(this).OnComplete(Disable);
        yield return Wait.For(BoosterFlight.Fly(unit, parent, target));
    }
}
