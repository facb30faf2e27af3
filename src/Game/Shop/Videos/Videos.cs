namespace Fernwick;

/// <summary>Videos that players can watch for a reward.</summary>
public static class Videos
{
    /// <summary>Returns whether the player is offered a video at this place.</summary>
    public static bool CanWatchVideo(string place) => Global.Player?.CanShowAdsContents() is true && ADManager.I?.CanShow(place) is true;

    /// <summary>Returns the minutes until this place has a video again; 0 if there is no such wait.</summary>
    public static int MinutesLeft(string place) => Global.Player?.CanShowAdsContents() is true ? ADManager.I?.MinutesLeft(place) ?? 0 : 0;

    /// <summary>Returns whether the shop offers its own gift for a video. It does so every few hours.</summary>
    public static bool CanWatchLobbyVideo(PlayerView player) =>
        player.IsOpenContents(ContentsOpenType.LobbyAdReward) && CanWatchVideo(ADManager.SuffixLobbyAdReward) && IsLobbyVideoDue(player);

    static bool IsLobbyVideoDue(PlayerView player) =>
        GameTimeManager.HasPassed(player.LastObtainedLobbyAdRewardTicks, ConstDataManager.I.Data.lobbyAdRewardCooltime);

    /// <summary>Shows a video, and calls `onSeen` if the player has watched it to its end. Tells the player if it can't be shown.</summary>
    public static void WatchVideo(string place, Action onSeen)
    {
        var scene = GetAdScene(PopupManager.I.GetCurrPopupData()?.PopupID ?? PopupID.None);
        Analytics.I?.LogAdImpression(scene);
        ADManager.I.Show(place, result =>
        {
            if (result == ADManager.AdResult.Success)
            {
                Analytics.I?.LogAdReward(scene);
                onSeen();
            }
            else if (result == ADManager.AdResult.ShowFailed) UIGeneral.ShowOfflinePopup();
        });
    }

    /// <summary>Returns the name that the analytics have for the screen which offers the video.</summary>
    static string GetAdScene(PopupID popup) => popup switch
    {
        PopupID.Continue or PopupID.GrandCarnivalContinue or PopupID.AllStarArenaContinue => "reward_continue1",
        PopupID.ContinueAd or PopupID.GrandCarnivalContinueAd or PopupID.AllStarArenaContinueAd => "reward_continue2",
        PopupID.LivesMore or PopupID.TicketsMore => "reward_lives_more",
        PopupID.PrePlay or PopupID.GrandCarnivalPrePlay or PopupID.AllStarArenaPrePlay => "reward_pre_play",
        PopupID.LevelFail or PopupID.GrandCarnivalLevelFail or PopupID.AllStarArenaLevelFail => "reward_pre_play",
        _ => "reward_lobby_icon",
    };

    /// <summary>Shows a video and gives its reward.</summary>
    public static void WatchVideoFor(RewardVideoType type, string place, Action<GameRewardData> onReward) => WatchVideo(place, () =>
    {
        // This computer's clock may have been corrected during the video, so that no reward is due yet.
        if (type == RewardVideoType.LobbyAdReward && !IsLobbyVideoDue(Global.Player!)) return;
        var request = new Protocol_RewardVideo.RequestParam { rewardType = type };
        ProtocolManager.I.Ask<Protocol_RewardVideo.ResponseParam>(ProtocolID.RewardVideo, request, response => onReward(response.rewardData!));
    });
}
