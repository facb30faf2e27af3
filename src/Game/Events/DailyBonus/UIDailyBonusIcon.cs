namespace Fernwick;

/// The way to the calendar of bonuses. Today's present waits there; then the sign shows tomorrow's.
public sealed class UIDailyBonusIcon : AUILobbyIcon
{
    Image _icon = null!;

    protected internal override PopupID Opens => PopupID.DailyBonus;
    protected override bool IsOpen(PlayerView player) => player.IsOpenContents(ContentsOpenType.DailyBonus) && !player.IsAbusingState();

    protected override long GetEndTicks(PlayerView player) => IsWaiting(player) ? 0 : DailyBonusRules.GetNextDayTicks();
    protected override string GetCaption(PlayerView player) => IsWaiting(player) ? "" : StringDataManager.I.GetString("daily_bonus.tomorrow");
    protected override int GetAlertCount(PlayerView player) => IsWaiting(player) ? 1 : 0;
    static bool IsWaiting(PlayerView player) => player.CanObtainDailyBonus(GameTimeManager.UtcNow);

    public override void SetInfo(PlayerView player)
    {
        base.SetInfo(player);
        if (!Node.Active) return;
        var isClosed = IsWaiting(player) || DailyBonusRules.IsInBox(DailyBonusRules.GetNextDailyBonusIndex(player.LastObtainedDailyBonusID));
        _icon.Picture = isClosed || DailyBonusRules.GetNextReward(player) is not { } next ? Picture.Get("rewards/gift_gold_closed")
            : RewardItems.GetRewardIconResultList(next)[0].Icon;
    }

    public override void OnBtn()
    {
        Node.Require<UIDailyGreeting>().End();
        base.OnBtn();
    }
}
