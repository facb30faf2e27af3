namespace Fernwick;

/// <summary>A lane of the track. Its pony runs from where the player last saw it to where it is now. A new racer first comes to the start.</summary>
public sealed class UIPonyRaceRail : Component
{
    const float ComeSeconds = 0.7f, CardSeconds = 0.3f, Away = 440;

    /// <summary>`_wayWidth`: distance from the start to the goal. `_goalWidth`: distance from the goal to where a pony stops.</summary>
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
    int _rank, _targetSteps;
    float _cardX;

    /// <summary>Smallest number of levels that the text shows. For a new racer, these are all levels won so far,
    /// although the pony has yet to run there.</summary>
    int _leastShown;

    public bool IsRunning { get; private set; }

    /// <summary>Position of the pony at this moment, in levels.</summary>
    public float Steps { get; private set; }

    static int Goal => ConstDataManager.I.Data.ponyRaceObjectiveCount;

    /// <summary>The chest at the goal.</summary>
    public Node Prize => _chest.Node;

    protected override void OnCreate() => _cardX = _card.Rect!.AnchoredPosition.X;
    protected override void OnDisable() => IsRunning = false;

    /// <summary>`seenSteps`: levels with which the player last saw this racer; null for a new one.</summary>
    public void Set(PonyRacer racer, int? seenSteps)
    {
        _pony = racer.Mount(_ponyParent);
        // Different speeds, so that the ponies don't move alike.
        _pony.Speed = 0.9f + 0.06f * racer.Lane;
        _portrait.Picture = racer.Portrait;
        _txtNickName.Value = racer.NickName ?? "";
        // Only the player's pony wears a medal for victories in a row.
        var victories = racer.IsMe ? Global.Player!.Contests.ponyRaceData.winnersStreak : 0;
        _rosette.Node.Active = victories > 0;
        _rosette.SetInfo(victories);
        (_rank, _leastShown) = (0, seenSteps ?? racer.Steps);
        var away = seenSteps is null ? -Away : 0;
        MoveX(_card, _cardX + away);
        MoveX(_mount, away);
        MoveTo(_targetSteps = seenSteps ?? 0);
    }

    static void MoveX(Node node, float x) => node.Rect!.AnchoredPosition = node.Rect.AnchoredPosition with { X = x };

    /// <summary>Brings a new racer to the start: first the card with the name, then the pony.</summary>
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

    /// <summary>Starts the run and returns its length in seconds. A longer way takes more time,
    /// so that the player sees who overtakes whom. `haste` is a speed factor.</summary>
    public float Run(int steps, float haste = 1, float leastSeconds = 0)
    {
        if (steps <= Steps) return 0;
        var seconds = Math.Max(leastSeconds, _secondsPerStep * (steps - Steps) / haste);
        _run = StartRoutine(ProcessRun(_targetSteps = steps, seconds));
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

    /// <summary>Ends the run at once, and puts the pony where the run would have ended.</summary>
    public void Hurry()
    {
        if (!IsRunning) return;
        _run?.Stop();
        _way.Kill();
        _dust.Stop();
        MoveX(_card, _cardX);
        MoveX(_mount, 0);
        MoveTo(_targetSteps);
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
        _txtWins.Value = $"{Math.Max(_leastShown, (int)steps)} / {Goal}";
        MoveX(_moving, steps / Goal * _wayWidth + (steps >= Goal ? _goalWidth : 0));
    }

    /// <summary>Shows the place and its prize. Before anybody has won a level there are no places.</summary>
    public void ShowPlace(int rank, bool hasBegun)
    {
        _place.Node.Parent!.Active = hasBegun;
        if (rank == _rank) return;
        var hasOvertaken = rank < _rank;
        _rank = rank;
        _place.SetNumber(rank);
        _prize.Active = _chest.Node.Active = rank <= RankingRow.Medals;
        if (rank <= RankingRow.Medals)
        {
            _chest.Picture = RankingRow.PrizeOf(rank - 1).Picture;
            _medal.Picture = Picture.Get($"rewards/medal_{rank}");
            _prizeAppear.Restart();
        }
        if (hasOvertaken) _overtakes.Restart();
    }

    /// <summary>Called when the pony has reached the goal. The player's chest opens. A rival's chest disappears, and only the medal stays.</summary>
    public void TakePrize(bool isMe)
    {
        if (_rank > RankingRow.Medals) return;
        _prizeAppear.Restart();
        _chest.Node.Active = isMe;
        if (!isMe) return;
        _chest.Picture = RankingRow.OpenedPrizeOf(_rank - 1);
        Template.Get("Effect/Reward/particle_ui_getReward").Instantiate(World, _chest.Node);
    }

    void OnBtnRewardTooltip() => TellReward(isGlance: false);

    /// <summary>Shows what is in the chest. With `isGlance` the bubble opens by itself, on the free part of this lane,
    /// so that it hides no other racer.</summary>
    public void TellReward(bool isGlance)
    {
        if (DataManager.I.GetRewardData(DataManager.I.GetPonyRaceBaseRewardData(_rank)?.rewardID ?? 0) is not { } reward) return;
        var streak = Global.Player!.Contests.ponyRaceData.winnersStreak;
        var more = DataManager.I.GetPonyRaceStreakReward(_rank, streak);
        if (isGlance) UIRewardTooltip.Glance(reward, _chest.Node, DirectionFlag.Left, more: more, victories: streak);
        else UIRewardTooltip.Show(reward, _chest.Node, more: more, victories: streak);
    }
}
