namespace Fernwick;

/// <summary>The calendar with the bonuses of a week. When the player collects today's bonus, the things in it fly off from its card.</summary>
public sealed class UIDailyBonus : APopup
{
    readonly List<UIDailyBonusCard> _cards = [];
    Text _helloText = null!, _descText = null!;
    Node _claim = null!;

    /// <summary>The area behind the calendar.</summary>
    Node _touch = null!;
    UICountdown _tomorrow = null!;

    public override PopupID PopupID => PopupID.DailyBonus;

    UIDailyBonusCard _today = null!;

    static bool IsWaiting => Global.Player!.CanObtainDailyBonus(GameTimeManager.UtcNow);

    protected override void OnUIInit() => _tomorrow.Ended += OnUISetInfo;

    protected override void OnUISetInfo()
    {
        var isWaiting = IsWaiting;
        _claim.Active = _touch.Active = isWaiting;
        _tomorrow.SetEnd(isWaiting ? 0 : DailyBonusRules.GetNextDayTicks());
        (_helloText.Key, _descText.Key) = isWaiting
            ? (DailyHello.FindFeast(GameTimeManager.Now) ?? "daily_bonus.hello", "daily_bonus.desc")
            : ("daily_bonus.hello_tomorrow", "daily_bonus.desc_tomorrow");
        var (rows, today) = (DataManager.I.GetAllDailyBonusDataList(),
            DailyBonusRules.GetNextDailyBonusIndex(Global.Player!.LastObtainedDailyBonusID));
        var first = today / DailyBonusRules.DaysOfWeek * DailyBonusRules.DaysOfWeek;
        _today = _cards[today - first];
        var ahead = Global.Player.Record.Clone();
        for (var i = 0; i < _cards.Count; i++)
        {
            _cards[i].Node.Active = first + i < rows.Count;
            if (first + i >= rows.Count) continue;
            var reward = first + i == today ? DailyBonusRules.GetNextReward(Global.Player) : DataManager.I.GetRewardData(rows[first + i].rewardID);
            if (first + i >= today) reward = DailyBonusRules.WithPictureParts(reward, ahead);
            _cards[i].SetInfo(first + i + 1, reward, (first + i).CompareTo(today), isWaiting);
        }
    }

    protected override Action? ClaimResult => IsWaiting ? OnBtnClaim : null;

    /// <summary>A touch beside the calendar also collects the bonus.</summary>
    void OnBtnAside()
    {
        if (!PopupManager.I.HasClosedByPress) OnBtnClaim();
    }

    void OnBtnClaim() => Claim(() => Pop(), UIReward.PlacesIn(_today.Node));

    /// <summary>Collects the bonus. `places`: where the card shows the bonus, which flies off from there.</summary>
    public static Wait Claim(Action onAnswered, Dictionary<RewardIconType, Vector2>? places = null)
    {
        DailyBonusLogs.SendStartDailyBonusLog();
        return ProtocolManager.I.Ask<Protocol_ClaimDailyBonusReward.ResponseParam>(ProtocolID.ClaimDailyBonusReward,
            new Protocol_ClaimDailyBonusReward.RequestParam(), response =>
        {
            DailyBonusLogs.SendDailyBonusLog();
            onAnswered();
            if (response.rewardData is null) return;
            var reward = Global.Player!.AsPaid(response.rewardData);
            Global.ChangeNotes(notes => notes.dailyBonuses = [.. notes.dailyBonuses.TakeLast(DailyBonusRules.DaysOfWeek - 1), reward]);
            UIReward.Show(StringDataManager.I.GetString("daily_bonus.title"), reward,
                new() { Box = RewardBoxType.DailyReward, IsClaimed = true, Places = places });
        }, _ => onAnswered());
    }
}
