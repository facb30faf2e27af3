namespace Fernwick;

/// A lane of the race. The pony runs from where it was last seen to where it is now.
public sealed class UIPonyRail : Component
{
    /// A step of the way, and from the start to the first.
    float _stepWidth = 56, _goalWidth = 12;
    float _secondsPerStep = 0.3f;

    Node _moving = null!, _ponyParent = null!, _prize = null!;
    Image _portrait = null!, _chest = null!, _medal = null!;
    Text _txtNickName = null!;
    TweenAnimation _prizeAppear = null!;
    ClipPlayer? _pony;

    public bool IsRunning { get; private set; }

    protected override void OnDisable() => IsRunning = false;

    public void Set(PonyRacer racer, int seenSteps)
    {
        foreach (var old in _ponyParent.Children.ToArray()) old.Destroy();
        _pony = racer.Pony.Instantiate(World, _ponyParent).Require<ClipPlayer>();
        _portrait.Picture = Portraits.Of(racer.ID);
        _txtNickName.Value = racer.NickName ?? "";
        _prize.Active = false;
        MoveTo(seenSteps);
        _pony.Play("idle");
    }

    /// All ponies start together, and need as long as their way is: so the player sees who overtakes whom.
    public void Run(int fromSteps, int toSteps)
    {
        if (toSteps > fromSteps) StartRoutine(ProcessRun(fromSteps, toSteps));
    }

    IEnumerator<Wait> ProcessRun(int from, int to)
    {
        IsRunning = true;
        _pony!.Play("run");
        yield return Node.Count(from, to, _secondsPerStep * (to - from), MoveTo).Ease(Ease.InOutSine);
        _pony.Play("idle");
        IsRunning = false;
    }

    void MoveTo(float steps) => _moving.Rect!.AnchoredPosition = _moving.Rect.AnchoredPosition with
    {
        X = steps * _stepWidth + (steps >= ConstDataManager.I.Data.ponyRaceObjectiveCount ? _goalWidth : 0),
    };

    /// What waits at the goal for the first three.
    public void ShowPrize(int rank)
    {
        _prize.Active = rank <= 3;
        if (rank > 3) return;
        _chest.Picture = UIScrollLeaderBoardListUnitData.PrizeOf(rank - 1);
        _medal.Picture = Picture.Get($"rewards/medal_{rank}");
        _prizeAppear.Restart();
    }
}
