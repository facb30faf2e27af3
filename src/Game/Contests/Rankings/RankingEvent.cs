namespace Fernwick;

/// Updates the rankings after a won level, which may have changed the player's place.
public sealed class RankingEvent : AFairEvent
{
    public override void OnLevelEnd(PlayerRecord record, EndedLevel level)
    {
        if (level.IsWon && level.Played.applyContents && !record.IsAbusingState())
            level.Afterwards(static () => Global.ContestManager.RenewRankings(FetchData.AfterLevel));
    }
}
