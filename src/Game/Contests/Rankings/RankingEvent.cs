namespace Fernwick;

/// <summary>After a won level, tells the other players, and updates the rankings: the player's place may have changed.</summary>
public sealed class RankingEvent : AFairEvent
{
    public override void OnLevelEnd(PlayerRecord record, EndedLevel level)
    {
        if (level.IsWon && level.Played.applyContents && !record.IsAbusingState())
            level.Afterwards(static () => Global.ContestManager.RenewRankings(FetchData.AfterLevel));
    }

    /// <summary>Tells the other players at once: if the game is closed now, a contest may be over before the player comes back.</summary>
    public override void OnLevelSettled(PlayerView before, PlayerView after) => Global.ContestManager.UploadMultiPlayDoc();
}
