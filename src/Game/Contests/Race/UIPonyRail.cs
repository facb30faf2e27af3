namespace Fernwick;

/// A lane of the race. The pony runs from where it was last seen to where it is now.
public sealed class UIPonyRail : Component
{
    /// A step of the way, and from the start to the first.
    float _stepWidth = 56, _goalWidth = 12;
    float _secondsPerStep = 0.3f;

    Node _moving = null!, _ponyParent = null!, _prize = null!;
    Image _portrait = null!, _chest = null!, _medal = null!;
    Text _txtNickName = null!, _txtWins = null!, _place = null!;
    TweenAnimation _prizeAppear = null!, _overtakes = null!;
    Emitter _dust = null!;
    ClipPlayer? _pony;
    GameRewardData? _reward;
    int _rank;

    public bool IsRunning { get; private set; }

    /// How far the pony is at this moment.
    public float Steps { get; private set; }

    protected override void OnDisable() => IsRunning = false;

    public void Set(PonyRacer racer, int seenSteps)
    {
        foreach (var old in _ponyParent.Children.ToArray()) old.Destroy();
        _pony = racer.Pony.Instantiate(World, _ponyParent).Require<ClipPlayer>();
        // No two of them keep step.
        _pony.Speed = 0.9f + 0.06f * racer.Lane;
        _portrait.Picture = racer.Portrait;
        _txtNickName.Value = racer.NickName ?? "";
        _prize.Active = false;
        _rank = 0;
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
        _dust.Play();
        yield return Node.Count(from, to, _secondsPerStep * (to - from), MoveTo).Ease(Ease.InOutSine);
        _dust.Stop();
        _pony.Play("idle");
        IsRunning = false;
    }

    void MoveTo(float steps)
    {
        Steps = steps;
        var goal = ConstDataManager.I.Data.ponyRaceObjectiveCount;
        _txtWins.Value = $"{(int)steps} / {goal}";
        var beyondGoal = steps >= goal ? _goalWidth : 0;
        _moving.Rect!.AnchoredPosition = _moving.Rect.AnchoredPosition with { X = steps * _stepWidth + beyondGoal };
    }

    /// Answers whether the pony has just overtaken another.
    public bool ShowPlace(int rank)
    {
        if (rank == _rank) return false;
        var hasOvertaken = rank < _rank;
        _rank = rank;
        _place.SetNumber(rank);
        if (hasOvertaken) _overtakes.Restart();
        return hasOvertaken;
    }

    /// What waits at the goal for the first three.
    public void ShowPrize(int rank, int winnersStreak)
    {
        _reward = DataManager.I.GetPonyRaceReward(rank, winnersStreak);
        _prize.Active = rank <= 3;
        if (rank > 3) return;
        _chest.Picture = RankingRow.PrizeOf(rank - 1).Picture;
        _medal.Picture = Picture.Get($"rewards/medal_{rank}");
        _prizeAppear.Restart();
    }

    public void OnBtnRewardTooltip()
    {
        if (_reward is not null) UIRewardTooltip.Show(_reward, _chest.Node);
    }
}
