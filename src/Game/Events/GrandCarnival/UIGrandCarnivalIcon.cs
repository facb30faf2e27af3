namespace Fernwick;

/// <summary>The icon of the carnival, while a level is left in it.</summary>
public sealed class UIGrandCarnivalIcon : AUILobbyIcon
{
    protected override bool IsOpen(PlayerView player) => GrandCarnivalRules.IsGrandCarnivalPlaying(player);
    protected override long GetEndTicks(PlayerView player) => GrandCarnivalRules.GetGrandCarnivalEndTimeTicks(player.GrandCarnivalPlayData!);

    protected internal override bool IsNew(PlayerView player) =>
        player.GrandCarnivalPlayData!.remainObtainedStar == 0 && Global.Notes!.ShowRefreshGrandCarnival(player.GrandCarnivalPlayData.UID);

    protected override float GetProgress(PlayerView player)
    {
        var run = player.GrandCarnivalPlayData!;
        return (run.GetPlace(run.currStage, run.currLevel) - 1) / (float)run.GetLevelCount();
    }

    public override bool HasLevels(PlayerView player) => IsOpen(player) && player.GrandCarnivalPlayData!.GetCurrLevelData() is not null;

    public override LevelFare LevelPrice => LevelFare.Ticket;
    public override bool Keeps(RewardIconType type) => type is RewardIconType.Ticket or RewardIconType.TimeBasedItem_Ticket;

    protected internal override PopupID Opens => PopupID.GrandCarnival;

    /// <summary>Opens the card of the next level (`UIGrandCarnivalPrePlay`).
    /// If there are new wagons or a won level to see, the carnival opens first.</summary>
    protected override void OnWayToLevel()
    {
        var player = Global.Player!;
        if (IsNew(player) || GrandCarnivalRules.HasWonLevel(player) || GrandCarnivalRules.IsGrandCarnivalOver(player.GrandCarnivalPlayData!)) OnBtn();
        else PrePlay.ShowGrandCarnivalPrePlay();
    }

    public override bool HasMoreToPlay(PlayerView player, AUIComponent.AutoPlayData autoPlayData) =>
        autoPlayData.playGrandCarnival && player.GrandCarnivalPlayData?.GetCurrLevelData() is not null
        && !LevelFare.Ticket.NotEnoughNow(player, GameTimeManager.UtcNow.Ticks);
}
