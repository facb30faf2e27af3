namespace Fernwick;

/// <summary>A missile that a skill sends off. After the hit its trail fades, which the board doesn't wait for.</summary>
public abstract class AGeneralMissile : AProjectile
{
    readonly float _scaleMin = 1, _scaleMax = 1.5f;
    readonly Curve _scaleCurve = Curve.Parse("0 0, 0.5 1, 1 0");

    readonly Template? _arriveEffect = null;
    readonly string _arriveAudioName = "sfx_skill_firecracker_hit";

    /// <summary>Nodes that are visible only during the flight.</summary>
    readonly List<Node> _disableObjectsAfterArrive = [];
    readonly List<Emitter> _particleSystems = [];
    readonly float _delayBeforeStopParticle = 0.5f;
    readonly Node? _viewObject = null;

    Vector2 _originViewScale = Vector2.One;
    bool _arrived;

    protected bool IsFast => Manager.Board.Rules.IsFastMode();

    protected override void OnCreate() => _originViewScale = _viewObject?.Scale ?? Vector2.One;

    protected void Launch()
    {
        _arrived = false;
        foreach (var shown in _disableObjectsAfterArrive) shown.Active = true;
        foreach (var particles in _particleSystems) particles.Play();
        if (_viewObject is not null) _viewObject.Active = !IsFast;
    }

    /// <summary>Scales the missile during its flight. `part`: elapsed part of the time, from 0 to 1.</summary>
    protected void ShowPart(float part)
    {
        if (_viewObject is not null && !IsFast) _viewObject.Scale = _originViewScale * float.Lerp(_scaleMin, _scaleMax, _scaleCurve.At(part));
    }

    protected IEnumerator<Wait> Arrive(Coord targetCoord, Vector2 target)
    {
        var isFast = IsFast;
        if (!isFast)
        {
            if (_arriveAudioName != "") World.Sounds.Play(_arriveAudioName);
            if (_arriveEffect?.Instantiate(World, Node.Parent) is { } effect) effect.WorldPosition = target;
        }
        var cell = Manager.Board.GetCell(targetCoord);
        if (cell?.BaseElement?.LockedForPowerUp != true && cell?.CoverElement?.LockedForPowerUp != true)
            Manager.Board.BoosterHit(targetCoord);
        if (_viewObject is not null) _viewObject.Active = false;
        Manager.ProjectileManager.RemoveProjectile(UID);
        _arrived = true;

        if (!isFast)
        {
            foreach (var hidden in _disableObjectsAfterArrive) hidden.Active = false;
            yield return Wait.Seconds(_delayBeforeStopParticle);
            foreach (var particles in _particleSystems) particles.Stop();
            while (_particleSystems.Exists(static particles => particles.IsPlaying)) yield return Wait.NextFrame;
        }
        Destroy();
    }

    public override void Destroy()
    {
        if (_arrived) HandBack();
        else base.Destroy();
    }
}
