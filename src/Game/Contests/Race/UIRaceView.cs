namespace Fernwick;

/// The race behind a won level: the player's pony runs on, beside the one that matters most. The ground passes below them both, so a single level is
/// a long way; who is ahead shows by how much. It needs no touch, and nobody has to wait for it.
public sealed class UIRaceView : Component
{
    const float StartSeconds = 0.5f, RunSeconds = 1.9f;

    /// Of the ground: so far a level leads, whole pictures of the lane, so that it ends as it began.
    const float Way = 960, LaneWidth = 320;

    /// Between two ponies, for each level that one of them is ahead. Further away than this, they are about to leave the picture.
    const float Lead = 130, Farthest = 270;

    Node _mine = null!, _other = null!, _goal = null!;

    /// The other pony with its dust; the player's own stays in the middle.
    Node _runner = null!;
    readonly List<Node> _lanes = [];
    readonly List<Emitter> _dust = [];
    Image _portrait = null!, _myPortrait = null!;
    Text _myPlace = null!;
    readonly List<ClipPlayer> _ponies = [];
    float _otherX, _portraitX;

    /// From one side of the lane to the other.
    const float OtherSide = 500;

    protected override void OnCreate() =>
        (_otherX, _portraitX) = (_runner.Rect!.AnchoredPosition.X, _portrait.Node.Rect!.AnchoredPosition.X);

    /// Shows nothing without a race that the level counted for.
    public void SetInfo(PlayerView? before, PlayerView? after)
    {
        StopRoutines();
        var run = before is null || after is null ? null : PonyRaceStandings.FindRun(before, after);
        Node.Active = run is not null;
        if (run is not var (me, other, then, now)) return;
        _ponies.Clear();
        Mount(me, _mine);
        Mount(other, _other);
        (_portrait.Picture, _myPortrait.Picture) = (other.Portrait, me.Portrait);
        _myPlace.SetNumber(me.Rank);
        _goal.Active = me.HasArrived;
        // Of two who have both arrived, the first one is ahead.
        if (me.HasArrived && other.HasArrived) now = Math.Sign(me.Rank - other.Rank);
        // The face is where the pony won't be.
        MoveX(_portrait.Node, _portraitX + (now < 0 ? OtherSide : 0));
        Show(0, then, now);
        StartRoutine(ProcessRun(then, now));
    }

    void Mount(PonyRacer racer, Node mount)
    {
        foreach (var old in mount.Children.ToArray()) old.Destroy();
        _ponies.Add(racer.Pony.Instantiate(World, mount).Require<ClipPlayer>());
        // They don't keep step.
        _ponies[^1].Speed = 1 + 0.08f * _ponies.Count;
        _ponies[^1].Play("idle");
    }

    IEnumerator<Wait> ProcessRun(int then, int now)
    {
        yield return Wait.Seconds(StartSeconds);
        using (new PonyRunSound(World))
        {
            foreach (var pony in _ponies) pony.Play("run");
            foreach (var dust in _dust) dust.Play();
            yield return Node.Count(0, 1, RunSeconds, part => Show(part, then, now)).Ease(Ease.InOutSine);
        }
        foreach (var dust in _dust) dust.Stop();
        foreach (var pony in _ponies) pony.Play("stop");
        while (_ponies[0].IsPlaying) yield return Wait.NextFrame;
        foreach (var pony in _ponies) pony.Play("idle");
    }

    /// So much of the way is run.
    void Show(float part, int then, int now)
    {
        foreach (var lane in _lanes) MoveX(lane, -(part * Way % LaneWidth));
        MoveX(_goal, (1 - part) * Way);
        MoveX(_runner, _otherX + Math.Clamp((then + (now - then) * part) * Lead, -Farthest, Farthest));
    }

    static void MoveX(Node node, float x) => node.Rect!.AnchoredPosition = node.Rect.AnchoredPosition with { X = x };
}
