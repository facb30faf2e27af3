namespace Fernwick;

/// The player's record, loaded and kept in step.
public static partial class MainAssetCommon
{
    /// Brings the record in, with what a level that broke off has used.
    public static void CallProtocol_GetServerUserData(bool checkIsPlaying, Action<ProtocolErrorCode> onEnd)
    {
        var user = Global.UserInfo!;
        var request = new Protocol_GetServerUserData.RequestParam
        {
            startLevelGroup = user.startLevelGroup, startLevel = user.startLevel, useReleaseLevel = user.isOnReleaseLevel,
            installedVersion = user.installedVersion, installedTime = user.installedTime, checkIsPlaying = checkIsPlaying,
        };
        request.SetUsedBoosters(LoadUsedBoosterInfo());
        request.SetBegunLevel(LoadBegunLevel());
        ProtocolManager.I.Ask<Protocol_GetServerUserData.ResponseParam>(ProtocolID.GetServerUserData, request, response =>
        {
            var player = new ServerUserInfo();
            player.SetInfo(response.newServerUserData!);
            Global.SetServerUserInfo(player);
            Global.TemporaryInfoManager.changedMaxLevel = response.changedMaxLevel;
            Global.TemporaryInfoManager.brokenOff = response.brokenOffLevel > 0 ? response : null;
            NoteNewContents(response);
            ForgetWhatIsGone(player);
            onEnd(ProtocolErrorCode.Success);
        }, onEnd);
    }

    /// Notes of this device on events and on pieces of a puzzle that the record no longer has. It may come from another device.
    static void ForgetWhatIsGone(ServerUserInfo player)
    {
        var (user, puzzle) = (Global.UserInfo!, player.GetEpisodePuzzleData(player.MergeInfo?.currentEpisodeID ?? 0));
        var count = user.contentEventHistory.RemoveAll(history => player.GetContentEventInfo(history.contentsEventID) is null);
        if (puzzle?.PuzzlePieceIndexListInCell is { } pieces)
            count += user.notShownDirection_EpisodePuzzlePieceList.RemoveAll(piece => !pieces.Contains(piece));
        if (count > 0) UserLocalInfoManager.I.SaveUserInfo();
    }

    /// The lobby presents what was made anew.
    static void NoteNewContents(ARefreshingResponseParam response)
    {
        var (quest, carnival, bingo) = (response.newSingleQuest, response.newGrandCarnivalPlayData, response.newBingoMission);
        if (quest is null && carnival is null && bingo is null) return;
        Global.ChangeUserInfo(user =>
        {
            if (quest is not null) user.showRefreshSingleQuestUID = quest.UID;
            if (carnival is not null) user.showRefreshGrandCarnivalUID = carnival.UID;
            if (bingo is not null) user.showRefreshBingoMissionUID = bingo.UID;
        });
    }

    public static void CallProtocol_RestoreTimeFromPausedState(long lastPauseTimeTicks)
    {
        if (Global.ServerUserInfo is null || ProtocolManager.I is null) return;
        ProtocolManager.I.Ask<AResponseParam>(ProtocolID.RestoreTimeFromPausedState,
            new Protocol_RestoreTimeFromPausedState.RequestParam { lastPausedTimeTick = lastPauseTimeTicks });
    }
}
