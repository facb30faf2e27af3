namespace Fernwick;

/// <summary>The icon of the calendar with the bonuses. Once today's bonus is collected, the icon shows tomorrow's.</summary>
public sealed class UIDailyBonusIcon : AUILobbyIcon
{
    Image _icon = null!, _next = null!;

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
        var next = isClosed ? null : DailyBonusRules.GetNextReward(player);
        _icon.Picture = Picture.Get(next is null ? "icons/daily_bonus" : "icons/daily_bonus_next");
        _next.Node.Active = next is not null;
        if (next is not null) _next.Picture = RewardItems.RarestFirst(RewardItems.GetRewardIconResultList(next)).First().Icon;
    }
}
