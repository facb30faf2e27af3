namespace Fernwick;

/// <summary>The podium with the first three racers, and the player's prize.</summary>
public sealed class UIPonyRaceResult : Component
{
    const float StepSeconds = 0.24f, DropHeight = 300, DropSeconds = 0.2f;

    /// <summary>Ponies and medals of the first three places, in their order.</summary>
    readonly List<Node> _ponies = [], _medals = [];
    readonly List<Text> _names = [];
    readonly List<UIScrollRankingListUnit> _others = [];

    Text _titleText = null!, _txtStreak = null!, _txtStreakHint = null!, _claimText = null!;
    Node _confetti = null!;
    Image _chest = null!;
    UIStreakMedal _streakMedal = null!;
    int _rank;

    /// <summary>Name of the racer right behind the player; empty if the player is not on the podium.</summary>
    string _beaten = "";

    APopup Popup => Node.FindUp<APopup>()!;

    public void SetInfo(List<PonyRacer> racers)
    {
        var (goal, streak) = (ConstDataManager.I.Data.ponyRaceObjectiveCount, Global.Player!.Contests.ponyRaceData.winnersStreak);
        _rank = racers.Find(static racer => racer.IsMe)!.Rank;
        _beaten = _rank <= _ponies.Count ? racers.ElementAtOrDefault(_rank)?.NickName ?? "" : "";
        for (var i = 0; i < _ponies.Count; i++)
        {
            racers[i].Mount(_ponies[i]);
            _names[i].Value = racers[i].NickName ?? "";
            _ponies[i].Scale = _medals[i].Scale = Vector2.Zero;
        }
        for (var i = 0; i < _others.Count; i++)
        {
            _others[i].Node.Active = i + _ponies.Count < racers.Count;
            if (_others[i].Node.Active && racers[i + _ponies.Count] is var racer)
                _others[i].Show(new(racer.ID, racer.NickName, racer.Steps, racer.IsMe) { Rank = racer.Rank, Portrait = racer.Portrait, Goal = goal });
        }
        var hasReward = HasReward(_rank);
        _titleText.Key = TitleOf(_rank);
        _claimText.Value = StringDataManager.I.GetString(hasReward ? "common.button_claim" : "common.button_continue");
        _confetti.Active = false;
        _chest.Node.Active = hasReward;
        _chest.Picture = RankingRow.PrizeOf(_rank - 1).Picture;
        ShowStreak(_rank == ContestManager.WinnerRank, streak);
    }

    static bool HasReward(int rank) => DataManager.I.GetPonyRaceBaseRewardData(rank) is not null;

    public static string TitleOf(int rank) => rank == ContestManager.WinnerRank ? "pony_race.popup_clear_desc_1st"
        : HasReward(rank) ? "pony_race.popup_clear_desc_reward" : "pony_race.popup_clear_desc_noreward";

    /// <summary>Shows the streak after this race: one victory longer, broken, or still to begin.</summary>
    void ShowStreak(bool hasWon, int before)
    {
        var victories = hasWon ? before + 1 : before;
        _streakMedal.SetInfo(victories, isBroken: !hasWon && before > 0);
        _txtStreak.Value = StringDataManager.I.GetString(victories > 0 ? "pony_race.streak" : "pony_race.next_race", victories);
        _txtStreakHint.Key = hasWon ? DataManager.I.GetPonyRaceStreakHint(victories) : before > 0 ? "pony_race.streak_over" : "pony_race.streak_none";
    }

    /// <summary>Shows the racers on the podium one by one, the third place first.</summary>
    public IEnumerator<Wait> ProcessShow()
    {
        for (var i = _ponies.Count - 1; i >= 0; i--)
        {
            StartRoutine(ProcessDrop(_ponies[i], _medals[i]));
            yield return Wait.Seconds(StepSeconds);
        }
        _confetti.Active = true;
        World.Sounds.Play(RankingRow.JingleOf(_rank));
    }

    static IEnumerator<Wait> ProcessDrop(Node pony, Node medal)
    {
        pony.Scale = Vector2.One;
        yield return pony.Count(DropHeight, 0, DropSeconds, height => pony.Rect!.AnchoredPosition = new(0, height)).Ease(Ease.InQuad);
        medal.ScaleTo(1, 0.25f).Ease(Ease.OutBack);
        yield return pony.ScaleTo(new Vector2(1.1f, 0.9f), 0.07f);
        yield return pony.ScaleTo(1, 0.25f).Ease(Ease.OutBack);
    }

    /// <summary>Collects the prize. The chest also holds the extra reward for the streak.</summary>
    public void OnBtnClaim()
    {
        var (contests, request) = (Global.Player!.Contests, new Protocol_PonyRaceGetReward.RequestParam { rank = _rank, beaten = _beaten });
        ProtocolManager.I.Ask<Protocol_PonyRaceGetReward.ResponseParam>(ProtocolID.PonyRaceGetReward, request, response =>
        {
            PonyRaceLogs.SendPonyRaceLog(contests, ContentProgressType.Clear, _rank);
            Popup.Pop();
            if (response.baseReward is null) return;
            var reward = GameRewardData.SumOf([response.baseReward, response.additionalReward]);
            UIReward.Show(_titleText.Value, reward, new() { Box = RewardBoxType.PonyRace1st + (_rank - 1), IsClaimed = true });
        }, _ => Popup.Pop());
    }
}
