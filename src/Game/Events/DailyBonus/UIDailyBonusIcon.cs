namespace Fernwick;

/// The way to the calendar of bonuses. Today's present waits there; then the sign shows tomorrow's.
public sealed class UIDailyBonusIcon : AUILobbyIcon
{
    Image _icon = null!;
    Node _greeting = null!, _words = null!, _tail = null!;
    Text _greetingText = null!;
    UIGoalAhead _goal = null!;

    protected override bool IsOpen(PlayerView player) => player.IsOpenContents(ContentsOpenType.DailyBonus) && !player.IsAbusingState();

    protected override long GetEndTicks(PlayerView player) => IsWaiting(player) ? 0 : DailyBonusRules.GetNextDayTicks();
    protected override string GetCaption(PlayerView player) => IsWaiting(player) ? "" : StringDataManager.I.GetString("daily_bonus.tomorrow");
    protected override int GetAlertCount(PlayerView player) => IsWaiting(player) ? 1 : 0;
    static bool IsWaiting(PlayerView player) => player.CanObtainDailyBonus(GameTimeManager.UtcNow);

    public override void SetInfo(PlayerView player)
    {
        base.SetInfo(player);
        if (!IsWaiting(player)) IsGreeting = false;
        if (!Node.Active) return;
        var next = IsWaiting(player) ? null : DailyBonusRules.GetNextReward(player);
        _icon.Picture = next is null ? Picture.Get("rewards/gift_gold_closed") : RewardItems.GetRewardIconResultList(next)[0].Icon;
    }

    /// Says that something is here, and what the player is near to, until the player looks at it.
    internal bool IsGreeting
    {
        set
        {
            _greeting.Active = value;
            if (!value) return;
            _greetingText.Key = DailyGreeting.TextID;
            var goal = DailyGreeting.Take();
            _goal.SetInfo(Named = goal);
            // It points at the present only where it speaks of it.
            _words.Active = _tail.Active = goal is null;
            Sign.Swing();
        }
    }

    /// What the last greeting has named: nobody else has to say it, too.
    public GoalAhead? Named { get; private set; }

    /// Once is enough: who comes back from a level or the island has been greeted.
    protected override void OnDisable() => _greeting.Active = false;

    public override void OnBtn()
    {
        IsGreeting = false;
        PopupManager.I.Push(PopupID.DailyBonus);
    }
}
