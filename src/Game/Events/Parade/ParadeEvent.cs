namespace Fernwick;

public sealed class ParadeEvent : AFairEvent
{
    public override void OnLevelEnd(PlayerRecord record, EndedLevel level)
    {
        if (level.IsWon && !record.IsAbusingState() && record.paradeMission is { } mission && !mission.IsAchieved()
            && record.IsOpenContents(ContentsOpenType.NeverEndingParade)
            && level.Now.Ticks < record.neverEndingParadeStartTimeTicks + ConstDataManager.I.Data.neverEndingParadeDuration * TimeSpan.TicksPerMinute)
            MissionProgress.Of(level).Advance(mission);
    }

    /// Before the player's level, parades pass unseen: whoever reaches it sees one at once.
    public override void OnTimePassed(PlayerRecord record, FairMoment moment)
    {
        if (DataManager.I.IsOpenContentsLevel(record.level, ContentsOpenType.NeverEndingParade)
            && !DataManager.I.IsOpenContentsLevel(moment.OldLevel, ContentsOpenType.NeverEndingParade))
            ParadeRules.RefreshNeverEndingParade(record, moment.Now);
        else ParadeRules.CheckRefreshNeverEndingParade(record, moment.Now);
    }

    /// The next wagon comes forward.
    public override void OnPurchase(PlayerRecord record, ShopItemData item, FairMoment moment)
    {
        if (DataManager.I.FindData<NeverEndingParadeData>(DataManager.Key.NeverEndingParadeData,
            row => row.goodsIDType == GoodsIDType.Shop && row.goodsID == item.ID) is { } wagon)
            ParadeRules.ObtainNeverEndingParade(record, wagon.ID);
    }
}
