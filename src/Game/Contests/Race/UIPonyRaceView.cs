namespace Fernwick;

/// <summary>Shows the race behind the result of a won level: the player's pony runs beside one rival, and their distance shows who leads by how much.
/// Runs by itself, and nobody has to wait for it.</summary>
public sealed class UIPonyRaceView : Component
{
    const float StartSeconds = 0.5f, RunSeconds = 1.9f;

    /// <summary>Distance that the ground moves for one level. It is a multiple of the width of the ground's picture,
    /// so that the ground looks the same before and after.</summary>
    const float GroundPerLevel = 960, LaneWidth = 320;

    /// <summary>`DistancePerLevel`: distance between the ponies for each level of a lead.
    /// `MaxDistance`: the largest distance that fits into the picture.</summary>
    const float DistancePerLevel = 130, MaxDistance = 235;

    Node _mine = null!, _other = null!, _goal = null!;

    /// <summary>The rival's pony with its dust. The player's pony stays in the middle.</summary>
    Node _runner = null!;
    readonly List<Node> _lanes = [];
    readonly List<Emitter> _dust = [];
    Image _portrait = null!, _myPortrait = null!;
    Text _myPlace = null!;
    ClipPlayer[] _ponies = [];
    float _otherX, _portraitX;

    /// <summary>Distance from one side of the lane to the other.</summary>
    const float SideToSide = 430;

    protected override void OnCreate() =>
        (_otherX, _portraitX) = (_runner.Rect!.AnchoredPosition.X, _portrait.Node.Rect!.AnchoredPosition.X);

    /// <summary>Hides the race if the level did not count for one.</summary>
    public void SetInfo(PlayerView? before, PlayerView? after)
    {
        StopRoutines();
        var run = before is null || after is null ? null : PonyRaceStandings.FindRun(before, after);
        Node.Active = run is not null;
        if (run is not var (me, other, then, now)) return;
        _ponies = [me.Mount(_mine), other.Mount(_other)];
        // Different speeds, so that the ponies don't move alike.
        (_ponies[0].Speed, _ponies[1].Speed) = (1.08f, 1.16f);
        (_portrait.Picture, _myPortrait.Picture) = (other.Portrait, me.Portrait);
        _myPlace.SetNumber(me.Rank);
        _goal.Active = me.HasArrived;
        // If both have finished, the one with the better place is ahead.
        if (me.HasArrived && other.HasArrived) now = Math.Sign(me.Rank - other.Rank);
        // The portrait is on the side where the rival's pony won't be.
        MoveX(_portrait.Node, _portraitX + (now < 0 ? SideToSide : 0));
        Show(0, then, now);
        StartRoutine(ProcessRun(then, now));
    }

    IEnumerator<Wait> ProcessRun(int then, int now)
    {
        yield return Wait.Seconds(StartSeconds);
        using (new PonyRaceSound(World))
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

    /// <summary>`part`: how much of the way the ponies have run, from 0 to 1.</summary>
    void Show(float part, int then, int now)
    {
        foreach (var lane in _lanes) MoveX(lane, -(part * GroundPerLevel % LaneWidth));
        MoveX(_goal, (1 - part) * GroundPerLevel);
        MoveX(_runner, _otherX + Math.Clamp((then + (now - then) * part) * DistancePerLevel, -MaxDistance, MaxDistance));
    }

    static void MoveX(Node node, float x) => node.Rect!.AnchoredPosition = node.Rect.AnchoredPosition with { X = x };
}
