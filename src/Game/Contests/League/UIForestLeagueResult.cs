namespace Fernwick;

/// <summary>The result of a league. It shows the first three, then the player, and then the prize.
/// Players can collect the prize at once, without watching.</summary>
public sealed class UIForestLeagueResult : APopup
{
    static readonly string[] _cups = ["cup_gold", "cup_silver", "cup_wood"];

    Text _titleText = null!, _descriptionText = null!, _claimText = null!;

    /// <summary>`_rays`: bright light for the first three places. `_glow`: soft light for all others.</summary>
    Node _rays = null!, _glow = null!;

    /// <summary>A cup for the first three places, and the prize for all others.</summary>
    Image _cup = null!;
    Image _portrait = null!, _medal = null!, _host = null!;
    Node _honours = null!;
    UIScrollRankingList _list = null!;
    UIStreakMedal _streak = null!;
    ClipPlayer _reveal = null!;
    RankingRow _me = null!;
    string _beaten = "";

    public override PopupID PopupID => PopupID.ForestLeagueResult;

    protected override void OnUISetInfo()
    {
        var player = Global.Player!;
        var standings = ForestLeagueStandings.GetForestLeagueStandings(player);
        _me = standings.Find(static row => row.IsMe)!;
        _beaten = RankingRow.FindBeaten(standings);
        _list.SetInfo(standings, _me);
        _portrait.Picture = Portraits.Of(_me.ID);
        _medal.Node.Active = _honours.Active = _me.HasMedal;
        if (_me.HasMedal) _medal.Picture = Picture.Get($"rewards/medal_{_me.Rank}");
        _cup.Picture = _me.HasMedal ? Picture.Get($"rewards/{_cups[_me.Rank - 1]}") : _me.Prize;
        _cup.Node.Active = _cup.Picture is not null;
        _host.Picture = Picture.Get(_me.HasMedal ? "guide/host_cheering"
            : 2 * _me.Rank > standings.Count ? "guide/host_worried" : "guide/host_happy");
        (_rays.Active, _glow.Active) = (_me.HasMedal, !_me.HasMedal);
        _titleText.Value = _me.PlaceName;
        _streak.Node.Active = IsAmongFirst || _me.Streak > 0;
        _streak.SetInfo(_me.Streak);
        _descriptionText.Value = StringDataManager.I.GetString(
            _me.Streak > 0 ? IsAmongFirst ? "league.streak" : "league.streak_over"
            : _me.Reward is null ? "league.result_none" : "league.result_reward", _me.Streak + 1);
        _claimText.Value = StringDataManager.I.GetString(_me.Reward is null ? "common.button_continue" : "common.button_claim");
    }

    bool IsAmongFirst => DataManager.I.IsAmongFirstInForestLeague(_me.Rank);

    protected override void OnUIPush()
    {
        _reveal.Play();
        _list.CallFirst();
        if (_streak.Node.Active) StartRoutine(ProcessStreak());
    }

    void OnPlaceCalled() => World.Sounds.Play(RankingRow.JingleOf(_me.Rank));

    /// <summary>Shows how the streak grows or ends.</summary>
    IEnumerator<Wait> ProcessStreak()
    {
        while (_reveal.IsPlaying) yield return Wait.NextFrame;
        yield return Wait.For(IsAmongFirst ? _streak.ProcessWin(_cup.Node.WorldPosition, () => _streak.SetInfo(_me.Streak + 1))
            : _streak.ProcessBreak());
    }

    /// <summary>Collects the prize, which also ends the league for the player. The reward for the streak is shown in the same box.</summary>
    void OnBtnClaimReward()
    {
        var (contests, request) = (Global.Player!.Contests, new Protocol_ForestLeagueGetReward.RequestParam { rank = _me.Rank, beaten = _beaten });
        ProtocolManager.I.Ask<Protocol_ForestLeagueGetReward.ResponseParam>(ProtocolID.ForestLeagueGetReward, request, response =>
        {
            ForestLeagueLogs.SendForestLeagueLog(contests, ContentProgressType.Clear, _me.Rank);
            Pop();
            if (response.baseReward is null) return;
            var reward = GameRewardData.SumOf([response.baseReward, response.additionalReward]);
            UIReward.Show(_titleText.Value, reward, new() { Box = _me.Box, IsClaimed = true });
        }, _ => Pop());
    }

    protected override Action? ClaimResult => OnBtnClaimReward;
}
