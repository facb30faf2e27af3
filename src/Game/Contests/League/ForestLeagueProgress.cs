namespace Fernwick;

/// The player's place in the league.
public sealed class ForestLeagueProgress : ALevelProgress
{
    public override State? Of(ServerUserInfo player) => MainAssetCommon.GetForestLeagueStage(player) == ForestLeagueStage.Running
        ? new(player.multiPlayInfo.forestLeagueInfo.GetTotalScore(), 0, Picture.Get("ui/star"),
        Text: StringDataManager.I.GetString("contest.place", player.multiPlayInfo.CalculateForestLeagueRanking())) : null;
}
