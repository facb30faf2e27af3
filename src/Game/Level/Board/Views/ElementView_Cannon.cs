namespace Fernwick;

/// <summary>Plays the shot of a cannon, and calls back each time the shot reaches the next cell.</summary>
public sealed class ElementView_Cannon : ElementView
{
    const string AnimNameBodyIdle = "ani_cannon_idle";
    const string AnimNameBodyRemoteMatchHit = "ani_cannon_charge";
    const string AnimNameBodyLaunch = "ani_cannon_launch";
    const string AnimNameBallLaunch = "ani_cannon_ball";

    readonly Node _ballObject = null!;
    readonly ClipPlayer _bodyAnim = null!, _ballAnim = null!;
    Action? _onHit;
    bool _isPlaying, _hasFinishedHit;

    public bool IsPlaying() => _isPlaying;

    public override void InitCoord(Coord coord)
    {
        _isPlaying = false;
        _ballObject.Active = false;
    }

    public override bool PlayAnim_Idle()
    {
        _bodyAnim.Play(AnimNameBodyIdle);
        _ballObject.Active = false;
        return true;
    }

    public override bool PlayAnim_RemoteMatchHit()
    {
        if (_isPlaying) return false;
        _bodyAnim.Play(AnimNameBodyRemoteMatchHit);
        return true;
    }

    public IEnumerator<Wait> ProcessCrush(Action onHit)
    {
        (_isPlaying, _hasFinishedHit, _onHit) = (true, false, onHit);
        yield return Wait.NextFrame;
        _bodyAnim.Play(AnimNameBodyLaunch);
        // Don't wait for ever if the clip lacks its events.
        while (!_hasFinishedHit && (_bodyAnim.IsPlaying || _ballAnim.IsPlaying)) yield return Wait.NextFrame;
        if (!_hasFinishedHit) _isPlaying = false;
    }

    public override void OnAnimEvent(string param)
    {
        switch (param)
        {
            case "ball_launch":
                _ballObject.Active = true;
                _ballAnim.Play(AnimNameBallLaunch);
                break;
            case "hit":
                _onHit?.Invoke();
                break;
            case "finished_hit":
                _hasFinishedHit = true;
                break;
            case "finished":
                _isPlaying = false;
                break;
            default:
                base.OnAnimEvent(param);
                break;
        }
    }
}
