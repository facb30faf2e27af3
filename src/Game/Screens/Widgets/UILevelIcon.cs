namespace Fernwick;

/// <summary>Shows the `ALevelProgress` on the same node.</summary>
public sealed class UILevelIcon : Component
{
    UICountGauge _gauge = null!;
    Node _icon = null!, _done = null!;
    TweenAnimation _hit = null!;

    /// <summary>Picture of what a mission asks for.</summary>
    Image _wanted = null!;
    UINumberBadge _rank = null!;

    /// <summary>Badge with the factor by which the level's gains count here.</summary>
    Node _rate = null!;
    Text _rateText = null!;

    /// <summary>Shown when the player has won or lost a place in a contest.</summary>
    Node? _change;

    ALevelProgress.State _state;

    /// <summary>The level's gain, while it flies here.</summary>
    UILevelGain? _gain;

    public bool IsPlaying { get; private set; }

    /// <summary>True while the gain can still be read.</summary>
    public bool IsTelling => _gain.Exists() && !_gain.IsFlying;

    public bool IsDone => _state.IsDone;

    protected override void OnDisable() => IsPlaying = false;

    public void SetInfo(PlayerView? player, int levelCategoryID)
    {
        var state = player is not null ? Node.Require<ALevelProgress>().Of(player, levelCategoryID) : null;
        Node.Active = state is { IsDone: false };
        if (!Node.Active) return;
        ShowIcon();
        ShowRate(1);
        Show(state!.Value);
    }

    public void TakeTouches() => _icon.Require<Image>().TakesPointer = true;

    void ShowIcon() => _icon.Require<Image>().Picture = Node.Require<ALevelProgress>().Icon;

    void Show(ALevelProgress.State state)
    {
        _state = state;
        _gauge.Show(state.Value, state.Goal, state.Text);
        _done.Active = state.IsDone;
        ShowWanted(state);
        // Hide the place if the text tells it, or before the player has won anything.
        _rank.SetNumber(state.Text == "" && state.Value > 0 && !state.IsDone ? state.Rank : 0);
    }

    void ShowWanted(ALevelProgress.State state) => (_wanted.Picture, _wanted.Node.Active) = (state.Gathered, state.Mission is not null);

    /// <summary>Returns whether this level contains what the mission asks for.</summary>
    public bool IsIn(int fileGroup, int fileLevel) =>
        _state.Mission is not { } mission || LevelFiles.HasWhatIsWanted(fileGroup, fileLevel, mission);

    /// <summary>Returns whether the last level has counted here. `player`: the player after that level.</summary>
    public bool IsMoved(PlayerView player) => After(player) != _state;

    public bool IsNew(PlayerView player) => Node.Require<ALevelProgress>().IsNew(player);

    /// <summary>Returns the distance to the goal, for sorting. A place that was won comes first.</summary>
    public (float, int) GetDistance(PlayerView player) => After(player) is var state && state.Rank < _state.Rank ? (-1, 0) : state.Distance;

    public bool ShowStake(LostLevel level)
    {
        SetInfo(level.Player, level.CategoryID);
        if (!Node.Active) return false;
        var gathered = Node.Require<ALevelProgress>().CountLoss(level);
        Show(_state with { Value = _state.Value + gathered });
        return gathered > 0;
    }

    /// <summary>Shows what a win in this level would have brought: the whole goal, or some progress. Hides the icon if a win would have brought
    /// nothing here. Returns true if the player loses something that was gathered.</summary>
    public bool ShowLoss(LostLevel level)
    {
        var progress = Node.Require<ALevelProgress>();
        var (end, lost) = (progress.FindEnd(level), progress.CountLoss(level));
        Node.Active = end is not null || lost > 0;
        if (!Node.Active) return false;
        ShowIcon();
        Show(end ?? progress.Of(level.Player)!.Value);
        if (end is null) _gauge.Show(0, 0, $"+{lost}");
        _rank.SetNumber(0);
        return lost > 0;
    }

    /// <summary>Flies the level's gain to this icon, if the level has brought anything here.</summary>
    public void ShowGain(PlayerView player, LevelGains gains, Node start)
    {
        if (!Node.Active) return;
        var state = After(player);
        var count = CountOf(gains, state);
        if (count <= 0 && (state.Text, state.Rank) == (_state.Text, _state.Rank)) return;
        StartRoutine(Process(state, count, RateOf(gains), start));
    }

    int CountOf(LevelGains gains, ALevelProgress.State state) => Math.Max(gains.Of(_state.MissionUID), state.Value - _state.Value);
    int RateOf(LevelGains gains) => Node.Require<ALevelProgress>().IsMultiplied(_state) ? gains.Rate : 1;

    void ShowRate(int rate)
    {
        _rate.Active = rate > 1;
        _rateText.Value = $"×{rate}";
    }

    public void ShowResult(PlayerView player, LevelGains gains)
    {
        StopRoutines();
        if (_gain.Exists()) _gain.Node.Destroy();
        if (_change.Exists()) _change.Destroy();
        IsPlaying = false;
        if (!Node.Active) return;
        var state = After(player);
        if (CountOf(gains, state) > 0) ShowRate(RateOf(gains));
        Show(state);
    }

    ALevelProgress.State After(PlayerView player) => Node.Require<ALevelProgress>().After(player, _state);

    IEnumerator<Wait> Process(ALevelProgress.State state, int count, int rate, Node start)
    {
        IsPlaying = true;
        var (oldRank, isPlaceWon) = (_state.Rank, Node.Require<ALevelProgress>().IsPlaceWon(_state, state));
        if (count > 0)
        {
            _gain = Template.Get("UI/Common/LevelGain").Instantiate(World, start).Require<UILevelGain>();
            yield return Wait.For(_gain.Show(_state.Gathered, count, rate, _icon.WorldPosition));
            ShowRate(rate);
        }
        if (count > 0 || state.Rank == oldRank)
        {
            _hit.Restart();
            World.Sounds.Play("sfx_common_get");
        }
        yield return Wait.For(_gauge.Run(state.Value, state.Goal));
        Show(state);
        if (isPlaceWon || state.Rank != oldRank) yield return Wait.For(ProcessPlace(isPlaceWon));
        if (state.IsDone)
        {
            World.Sounds.Play("sfx_common_complete");
            Template.Get("Effect/Reward/particle_ui_getReward").Instantiate(World, _done);
        }
        IsPlaying = false;
    }

    IEnumerator<Wait> ProcessPlace(bool isUp)
    {
        _change = Template.Get(isUp ? "UI/Common/PlaceWon" : "UI/Common/PlaceLost").Instantiate(World, Node);
        if (isUp) World.Sounds.Play("sfx_common_complete");
        while (_change.Exists()) yield return Wait.NextFrame;
    }
}
