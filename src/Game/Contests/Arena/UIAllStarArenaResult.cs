namespace Fernwick;

/// <summary>The player's place when the arena is over, and the prize for it.</summary>
public sealed class UIAllStarArenaResult : Component
{
    const string DimmerID = "UIAllStarArenaLeaderBoard.ProcessReadyResult";

    Text _titleText = null!, _txtDescription = null!, _txtTrophy = null!, _txtRank = null!, _txtAhead = null!, _claimText = null!;
    Image _portrait = null!, _medal = null!, _chest = null!, _host = null!;
    Node _honours = null!, _statue = null!;

    /// <summary>Effects for players in the upper half of the standings.</summary>
    readonly List<Node> _cheers = [];
    bool _isCheered;
    ClipPlayer _reveal = null!;
    RankingRow _me = null!;
    string _beaten = "";

    APopup Popup => Node.FindUp<APopup>()!;

    public void SetInfo(List<RankingRow> standings)
    {
        _me = standings.Find(static row => row.IsMe)!;
        _beaten = RankingRow.FindBeaten(standings);
        _isCheered = _me.Score > 0 && 2 * _me.Rank <= standings.Count + 1;
        _titleText.Value = _me.Reward is not null ? _me.PlaceName
            : StringDataManager.I.GetString(_me.Score > 0 ? "all_star_arena.result.thanks" : "all_star_arena.result.next_time");
        foreach (var cheer in _cheers) cheer.Active = _isCheered;
        _txtDescription.Value = StringDataManager.I.GetString("all_star_arena.result", standings.Count);
        _txtTrophy.SetNumber(_me.Score);
        _txtAhead.Value = _me.Rank > 1 ? TellWhoIsAhead(standings[_me.Rank - 2])
            : _me.Score == AllStarArenaRules.MostTrophies ? StringDataManager.I.GetString("all_star_arena.result.safe") : "";
        _portrait.Picture = Portraits.Of(_me.ID);
        _statue.Active = false;
        (_honours.Active, _txtRank.Node.Active) = (_me.HasMedal, !_me.HasMedal);
        _medal.Picture = Picture.Get(_me.HasMedal ? $"rewards/medal_{_me.Rank}" : "rewards/rank_badge");
        _txtRank.SetNumber(_me.Rank);
        _chest.Node.Active = _me.Prize is not null;
        if (_me.Prize is { } prize) _chest.Picture = prize;
        _host.Picture = Picture.Get(_me.HasMedal ? "guide/host_cheering" : _isCheered ? "guide/host_happy" : "guide/host_explaining");
        _claimText.Value = StringDataManager.I.GetString(_me.Reward is null ? "common.button_continue" : "common.button_claim");
    }

    string TellWhoIsAhead(RankingRow next) => StringDataManager.I.GetString(
        next.Score > _me.Score ? "all_star_arena.result.ahead" : "all_star_arena.result.sooner", next.NickName, next.Score);

    /// <summary>Speed of the rest of the animation after a touch.</summary>
    const float Haste = 8;

    /// <summary>Plays the animation of the result. The player can claim the prize only after its end.</summary>
    public void Show() => StartRoutine(ProcessReadyResult());

    IEnumerator<Wait> ProcessReadyResult()
    {
        using var hold = TopDimmer.I.Hold(DimmerID);
        _reveal.Speed = 1;
        _reveal.Play();
        while (_reveal.IsPlaying)
        {
            if (TopDimmer.I.IsTouched) _reveal.Speed = Haste;
            yield return Wait.NextFrame;
        }
    }

    void OnPlaceCalled()
    {
        OnSound(RankingRow.JingleOf(_me.Rank));
        _statue.Active = _me.Rank == ContestManager.WinnerRank;
    }

    void OnSound(string name)
    {
        if (_isCheered) World.Sounds.Play(name);
    }

    /// <summary>Collects the prize. If the arena is over for everybody, it is also reset, which makes room for the next one.</summary>
    public void OnBtnClaim()
    {
        var request = new Protocol_AllStarArenaGetReward.RequestParam { rank = _me.Rank, beaten = _beaten };
        ProtocolManager.I.Ask<Protocol_AllStarArenaGetReward.ResponseParam>(ProtocolID.AllStarArenaGetReward, request, response =>
        {
            AllStarArenaLogs.SendAllStarArenaLog(_me.Rank, ContentProgressType.Clear, (int)_me.Score);
            Popup.Pop();
            var title = StringDataManager.I.GetString("all_star_arena.popup.reward.title");
            if (DataManager.I.GetRewardData(response.rewardID) is { } reward)
                UIReward.Show(title, reward, new() { Box = _me.Box, IsClaimed = true });
            if (AllStarArenaStandings.GetAllStarArenaStage(Global.Player!) == AllStarArenaStage.Lapsed) AllStarArenaStep.Reset();
        }, _ => Popup.Pop());
    }
}
