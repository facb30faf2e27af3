namespace Fernwick;

/// Films that players can watch for a present.
public static class Videos
{
    /// Whether the player is offered a film here.
    public static bool CanWatchVideo(string place) => Global.Player?.CanShowAdsContents() is true && ADManager.I?.CanShow(place) is true;

    /// Until there is one again, where one has been seen. 0 if there is no such wait.
    public static int MinutesLeft(string place) => Global.Player?.CanShowAdsContents() is true ? ADManager.I?.MinutesLeft(place) ?? 0 : 0;

    /// The shop's own gift, every few hours.
    public static bool CanWatchLobbyVideo(PlayerView player) =>
        player.IsOpenContents(ContentsOpenType.LobbyAdReward) && CanWatchVideo(ADManager.SUFFIX_LOBBYADREWARD) && IsLobbyVideoDue(player);

    static bool IsLobbyVideoDue(PlayerView player) =>
        GameTimeManager.HasPassed(player.LastObtainedLobbyAdRewardTicks, ConstDataManager.I.Data.lobbyAdRewardCooltime);

    /// Who has seen it goes on with what the film was for. One that can't be shown is told.
    public static void WatchVideo(string place, Action onSeen)
    {
        var scene = GetAdScene(PopupManager.I.GetCurrPopupData()?.PopupID ?? PopupID.None);
        CloudLink.I?.LogAdImpression(scene);
        ADManager.I.Show(place, result =>
        {
            if (result == ADManager.AdResult.Success)
            {
                CloudLink.I?.LogAdReward(scene);
                onSeen();
            }
            else if (result == ADManager.AdResult.ShowFailed) UIGeneral.ShowOfflinePopup();
        });
    }

    /// As the analytics call the places that offer films.
    static string GetAdScene(PopupID popup) => popup switch
    {
        PopupID.Continue or PopupID.GrandCarnivalContinue or PopupID.AllStarArenaContinue => "reward_continue1",
        PopupID.ContinueAd or PopupID.GrandCarnivalContinueAd or PopupID.AllStarArenaContinueAd => "reward_continue2",
        PopupID.LivesMore or PopupID.TicketsMore => "reward_lives_more",
        PopupID.PrePlay or PopupID.GrandCarnivalPrePlay or PopupID.AllStarArenaPrePlay => "reward_pre_play",
        PopupID.LevelFail or PopupID.GrandCarnivalLevelFail or PopupID.AllStarArenaLevelFail => "reward_pre_play",
        _ => "reward_lobby_icon",
    };

    /// The same, for one of the rewards of films.
    public static void WatchVideoFor(RewardVideoType type, string place, Action<GameRewardData> onReward) => WatchVideo(place, () =>
    {
        // While it ran, the clock may have been put right.
        if (type == RewardVideoType.LobbyAdReward && !IsLobbyVideoDue(Global.Player!)) return;
        var request = new Protocol_RewardVideo.RequestParam { rewardType = type };
        ProtocolManager.I.Ask<Protocol_RewardVideo.ResponseParam>(ProtocolID.RewardVideo, request, response => onReward(response.rewardData!));
    });
}
