namespace Fernwick;

/// The fair from inside the arena: the next round, and what the player has won.
public sealed class UIArenaFair : Component
{
    public const string BgmName = "bgm_lobby_allStarArena";

    /// Of whoever has won an arena before.
    Node _statue = null!;
    Node _bgParent = null!, _ribbon = null!, _playButtonPosTransform = null!, _allClear = null!, _trophies = null!;
    Text _levelText = null!, _trophyText = null!;

    /// What waits for the player when all rounds are won and nobody passes them.
    Text _placeText = null!, _waitText = null!;
    Image _prize = null!;
    UIAllStarArenaIcon _icon = null!;
    UINextPlace _next = null!;
    UIAllStarArenaAniIntroFirst? _aniIntroFirst;
    AllStarArenaStep _owner = null!;

    /// Where rewards fly that no counter counts.
    public Node PlayButton => _playButtonPosTransform;

    internal void Init(AllStarArenaStep owner) => _owner = owner;

    protected override void OnEnable()
    {
        _aniIntroFirst ??= UIAllStarArenaAniIntroFirst.Make(_bgParent);
        _aniIntroFirst.Play_IdleAfter();
        StartRoutine(ProcessEnd());
    }

    /// Whoever watches until the clock runs out sees the result at once.
    IEnumerator<Wait> ProcessEnd()
    {
        while (!_owner.HasResult || PopupManager.I.GetStackCount() > 0 || UIManager.IsDimmerEnabled()) yield return Wait.Seconds(1);
        _owner.OnBtn();
    }

    protected override void OnDisable()
    {
        _aniIntroFirst?.Node.Destroy();
        _aniIntroFirst = null;
    }

    /// What opens here has a ribbon of its own in the same place.
    protected override void OnUpdate() => _ribbon.Active = PopupManager.I.GetStackCount() == 0;

    /// What the player came in through stays.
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
        // Whether there is something to wait for is known once the last round is counted.
        _allClear.Active = run is { remainObtainedStar: 0 } && run.IsFinished() && !_owner.HasResult;
        _levelText.Value = StringDataManager.I.GetString("common.title_round", $"{run.currRound} / {ConstDataManager.I.Data.allStarArenaRoundMax}");
        _trophyText.SetNumber(player.Contests.allStarData.currentTrophy);
        _icon.SetInfo(player);
        var standings = AllStarArenaStandings.GetAllStarArenaStandings(player);
        _next.SetInfo(standings);
        var me = standings.Find(static row => row.IsMe)!;
        _placeText.Value = StringDataManager.I.GetString(me.Rank == ContestManager.WINNER_RANK ? "contest.leads" : "contest.place", me.Rank);
        _waitText.Value = AllStarArenaStandings.DescribeWait(player, standings);
        (_prize.Picture, _prize.Node.Active) = (me.Prize, me.Prize is not null);
        _next.Node.Active = !run.IsFinished();
    }

    void OnBtnPlay() => _owner.Play();
    void OnBtnChangeToMain() => _owner.Leave();
    void OnBtnInfo() => PopupManager.I.Push(PopupID.AllStarArenaGuide);

    /// Those of the last round come to the others. Meanwhile the next one can be read.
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
