namespace Fernwick;

/// <summary>The lobby inside the arena, with the next round and what the player has won.</summary>
public sealed class UIAllStarArenaFair : Component
{
    public const string BgmName = "bgm_lobby_allStarArena";

    /// <summary>Shown to players who have won an arena.</summary>
    Node _statue = null!;
    Node _bgParent = null!, _ribbon = null!, _playButtonPosTransform = null!, _allClear = null!, _trophies = null!;
    Text _levelText = null!, _trophyText = null!;

    /// <summary>Shown after the last round: the player's place now, and whom or what to wait for.</summary>
    Text _placeText = null!, _waitText = null!;
    Image _prize = null!;
    UIAllStarArenaIcon _icon = null!;
    UINextPlace _next = null!;
    UIAllStarArenaAniIntroFirst? _aniIntroFirst;
    AllStarArenaStep _owner = null!;

    /// <summary>Rewards without a counter on the screen fly to here.</summary>
    public Node PlayButton => _playButtonPosTransform;

    internal void Init(AllStarArenaStep owner) => _owner = owner;

    protected override void OnEnable()
    {
        _aniIntroFirst ??= UIAllStarArenaAniIntroFirst.Make(_bgParent);
        _aniIntroFirst.Play_IdleAfter();
        StartRoutine(ProcessEnd());
    }

    /// <summary>Waits for the end of the arena, and until no popup is open.</summary>
    IEnumerator<Wait> ProcessEnd()
    {
        while (_owner.IsRunning || PopupManager.I.GetStackCount() > 0 || UIManager.IsDimmerEnabled()) yield return Wait.Seconds(1);
        _owner.End();
    }

    protected override void OnDisable()
    {
        _aniIntroFirst?.Node.Destroy();
        _aniIntroFirst = null;
    }

    /// <summary>Hides the ribbon while a popup is open, since popups have one in the same place.</summary>
    protected override void OnUpdate() => _ribbon.Active = PopupManager.I.GetStackCount() == 0;

    /// <summary>Keeps the animation that has led into the arena as the background.</summary>
    public void TransferBg(UIAllStarArenaAniIntroFirst aniIntroFirst)
    {
        _aniIntroFirst = aniIntroFirst;
        aniIntroFirst.Node.SetParent(_bgParent);
    }

    public void SetInfo(PlayerView player)
    {
        if (player.AllStarArenaPlayData is not { } run) return;
        _playButtonPosTransform.Active = !run.IsFinished();
        _statue.Active = player.Contests.allStarData.arenaWinCount > 0;
        // The player's place is only known once the trophies of the last round are counted.
        _allClear.Active = run is { remainObtainedStar: 0 } && run.IsFinished() && !_owner.HasResult;
        _levelText.Value = StringDataManager.I.GetString("common.title_round", $"{run.currRound} / {ConstDataManager.I.Data.allStarArenaRoundMax}");
        _trophyText.SetNumber(player.Contests.allStarData.currentTrophy);
        _icon.SetInfo(player);
        var standings = AllStarArenaStandings.GetAllStarArenaStandings(player);
        _next.SetInfo(standings);
        var me = standings.Find(static row => row.IsMe)!;
        _placeText.Value = StringDataManager.I.GetString(me.Rank == ContestManager.WinnerRank ? "contest.leads" : "contest.place", me.Rank);
        if (_allClear.Active) _waitText.Value = AllStarArenaStandings.DescribeWait(player, standings);
        (_prize.Picture, _prize.Node.Active) = (me.Prize, me.Prize is not null);
        _next.Node.Active = !run.IsFinished();
    }

    void OnBtnPlay() => _owner.Play();
    void OnBtnChangeToMain() => _owner.Leave();
    void OnBtnInfo() => PopupManager.I.Push(PopupID.AllStarArenaGuide);

    /// <summary>Flies the trophies of the round that was just won to the counter.</summary>
    public IEnumerator<Wait> ProcessTrophies(int shown, int added)
    {
        var arrived = 0;
        _trophyText.SetNumber(shown);
        yield return Wait.For(UIGains.Show(_trophies, "rewards/trophy_small", added));
        for (var i = 0; i < added; i++)
        {
            var icon = Template.Get("UI/Common/FlyingReward").Instantiate(World, UIManager.I.EffectParent);
            icon.Require<Image>().Picture = Picture.Get("rewards/trophy_small");
            icon.Require<UIFlyingIcon>().MoveTo(_trophies.WorldPosition, _trophyText.Node.WorldPosition, i, added, () =>
            {
                _trophyText.SetNumber(shown + ++arrived);
                World.Sounds.Play("sfx_common_get");
            });
        }
        while (arrived < added) yield return Wait.NextFrame;
    }
}
