namespace Fernwick;

/// A lane of the race. The pony runs from where it was last seen to where it is now; who is new comes to the start first.
public sealed class UIPonyRail : Component
{
    const float ComeSeconds = 0.7f, CardSeconds = 0.3f, Away = 440;

    /// From the start to the goal, and behind it.
    float _wayWidth = 360, _goalWidth = 12;
    float _secondsPerStep = 0.45f;

    Node _moving = null!, _mount = null!, _ponyParent = null!, _card = null!, _prize = null!;
    Image _portrait = null!, _chest = null!, _medal = null!;
    Text _txtNickName = null!, _txtWins = null!, _place = null!;
    TweenAnimation _prizeAppear = null!, _overtakes = null!;
    UIStreakMedal _rosette = null!;
    Emitter _dust = null!;
    ClipPlayer? _pony;
    Routine? _run;
    Tween _way;
    int _rank, _goal;
    float _cardX;

    /// So many steps are told from the beginning.
    int _known;

    public bool IsRunning { get; private set; }

    /// How far the pony is at this moment.
    public float Steps { get; private set; }

    static int Goal => ConstDataManager.I.Data.ponyRaceObjectiveCount;

    /// Where the prize lies that the player gets there.
    public Node Prize => _chest.Node;

    protected override void OnCreate() => _cardX = _card.Rect!.AnchoredPosition.X;
    protected override void OnDisable() => IsRunning = false;

    /// Seen steps: none of who is new.
    public void Set(PonyRacer racer, int? seenSteps)
    {
        foreach (var old in _ponyParent.Children.ToArray()) old.Destroy();
        _pony = racer.Pony.Instantiate(World, _ponyParent).Require<ClipPlayer>();
        // No two of them keep step.
        _pony.Speed = 0.9f + 0.06f * racer.Lane;
        _portrait.Picture = racer.Portrait;
        _txtNickName.Value = racer.NickName ?? "";
        // The player's pony wears its victories.
        var victories = racer.IsMe ? Global.Player!.Contests.ponyRaceData.winnersStreak : 0;
        _rosette.Node.Active = victories > 0;
        _rosette.SetInfo(victories);
        // Whoever comes to the start now may have won some levels already.
        (_rank, _known) = (0, seenSteps ?? racer.Steps);
        var away = seenSteps is null ? -Away : 0;
        MoveX(_card, _cardX + away);
        MoveX(_mount, away);
        MoveTo(_goal = seenSteps ?? 0);
        _pony.Play("idle");
    }

    static void MoveX(Node node, float x) => node.Rect!.AnchoredPosition = node.Rect.AnchoredPosition with { X = x };

    /// Out from behind the card with its rider's name.
    public void Come() => _run = StartRoutine(ProcessCome());

    IEnumerator<Wait> ProcessCome()
    {
        IsRunning = true;
        yield return _way = _card.MoveAnchoredTo(_card.Rect!.AnchoredPosition with { X = _cardX }, CardSeconds).Ease(Ease.OutQuad);
        _pony!.Play("run");
        yield return _way = _mount.MoveAnchoredTo(_mount.Rect!.AnchoredPosition with { X = 0 }, ComeSeconds).Ease(Ease.OutQuad);
        yield return Wait.For(ProcessPlay("stop"));
        _pony.Play("idle");
        IsRunning = false;
    }

    /// All ponies start together, and need as long as their way is: so the player sees who overtakes whom. Answers how long; it may be told to
    /// hurry, or to take its time.
    public float Run(int steps, float haste = 1, float leastSeconds = 0)
    {
        if (steps <= Steps) return 0;
        var seconds = Math.Max(leastSeconds, _secondsPerStep * (steps - Steps) / haste);
        _run = StartRoutine(ProcessRun(_goal = steps, seconds));
        return seconds;
    }

    IEnumerator<Wait> ProcessRun(int to, float seconds)
    {
        IsRunning = true;
        yield return Wait.For(ProcessPlay("start"));
        _pony!.Play("run");
        _dust.Play();
        yield return _way = Node.Count(Steps, to, seconds, MoveTo).Ease(Ease.InOutSine);
        _dust.Stop();
        yield return Wait.For(ProcessPlay("stop"));
        _pony.Play("idle");
        IsRunning = false;
    }

    /// Who is kept waiting sees it at its place at once.
    public void Hurry()
    {
        if (!IsRunning) return;
        _run?.Stop();
        _way.Kill();
        _dust.Stop();
        MoveX(_card, _cardX);
        MoveX(_mount, 0);
        MoveTo(_goal);
        _pony!.Play("idle");
        IsRunning = false;
    }

    IEnumerator<Wait> ProcessPlay(string clip)
    {
        _pony!.Play(clip);
        while (_pony.IsPlaying) yield return Wait.NextFrame;
    }

    void MoveTo(float steps)
    {
        Steps = steps;
        _txtWins.Value = $"{Math.Max(_known, (int)steps)} / {Goal}";
        MoveX(_moving, steps / Goal * _wayWidth + (steps >= Goal ? _goalWidth : 0));
    }

    /// What waits at the goal goes to who is ahead. Before the start nobody is.
    public void ShowPlace(int rank, bool hasBegun)
    {
        _place.Node.Parent!.Active = hasBegun;
        if (rank == _rank) return;
        var hasOvertaken = rank < _rank;
        _rank = rank;
        _place.SetNumber(rank);
        _prize.Active = _chest.Node.Active = rank <= 3;
        if (rank <= 3)
        {
            _chest.Picture = RankingRow.PrizeOf(rank - 1).Picture;
            _medal.Picture = Picture.Get($"rewards/medal_{rank}");
            _prizeAppear.Restart();
        }
        if (hasOvertaken) _overtakes.Restart();
    }

    /// At the goal. The player's chest opens; of the others only the medal is left.
    public void TakePrize(bool isMe)
    {
        if (_rank > 3) return;
        _prizeAppear.Restart();
        _chest.Node.Active = isMe;
        if (!isMe) return;
        _chest.Picture = RankingRow.OpenedPrizeOf(_rank - 1);
        Template.Get("Effect/Reward/particle_ui_getReward").Instantiate(World, _chest.Node);
    }

    void OnBtnRewardTooltip() => TellReward(isGlance: false);

    /// At a glance it lies on the free track of this lane, over nobody who races beside.
    public void TellReward(bool isGlance)
    {
        if (DataManager.I.GetRewardData(DataManager.I.GetPonyRaceBaseRewardData(_rank)?.rewardID ?? 0) is not { } reward) return;
        var streak = Global.Player!.Contests.ponyRaceData.winnersStreak;
        var more = DataManager.I.GetPonyRaceStreakReward(_rank, streak);
        if (isGlance) UIRewardTooltip.Glance(reward, _chest.Node, DirectionFlag.Left, more: more, victories: streak);
        else UIRewardTooltip.Show(reward, _chest.Node, more: more, victories: streak);
    }
}
