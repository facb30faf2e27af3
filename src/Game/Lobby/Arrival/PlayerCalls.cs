namespace Fernwick;

/// <summary>Asks for the player's record at the start and on a new day. After a pause, tells the record when the game was paused.</summary>
public static class PlayerCalls
{
    /// <summary>Loads the record, and settles a level that was interrupted by the end of the game.
    /// `checkIsPlaying`: true if such a level counts as lost.</summary>
    public static void CallProtocol_GetPlayerRecord(bool checkIsPlaying, Action<ProtocolErrorCode> onEnd)
    {
        var notes = Global.Notes!;
        if (checkIsPlaying) WaitingLevel.ReturnUnsavedBoosters();
        var request = new Protocol_GetPlayerRecord.RequestParam
        {
            startLevelGroup = notes.startLevelGroup, startLevel = notes.startLevel, useReleaseLevel = notes.isOnReleaseLevel,
            installedVersion = notes.installedVersion, installedTime = notes.installedTime, checkIsPlaying = checkIsPlaying,
        };
        if (checkIsPlaying && WaitingLevel.Load() is { } waiting)
            (request.waitingLevel, request.waitingLevelTicks) = (waiting.startInfo, waiting.levelTicks);
        request.SetUsedBoosters(LevelNotes.LoadUsedBoosterInfo());
        request.SetBegunLevel(LevelNotes.LoadBegunLevel());
        var energyBack = RecordKeeper.I.LoadRecord(RecordKeeper.MakeKey(notes.ID)) is { } kept ? Refillable.Energy.CountDue(kept) : 0;
        ProtocolManager.I.Ask<Protocol_GetPlayerRecord.ResponseParam>(ProtocolID.GetPlayerRecord, request, response =>
        {
            var player = new PlayerView();
            player.SetInfo(response.newRecord!);
            Global.SetPlayer(player);
            Global.PrintUserUID();
            Global.TemporaryInfoManager.changedMaxLevel = response.changedMaxLevel;
            Global.TemporaryInfoManager.energyBack = energyBack;
            Global.TemporaryInfoManager.brokenOff = response.brokenOffLevel > 0 ? response : null;
            ForgetWhatIsGone(player);
            Global.SettleRestingLevels();
            if (!response.levelWaits) LevelNotes.ForgetWaitingLevel();
            onEnd(ProtocolErrorCode.Success);
        }, onEnd);
    }

    /// <summary>Deletes this computer's notes about events and puzzle pieces that the record doesn't have: it may come from another computer. Also
    /// deletes notes about pieces of a finished puzzle, which may be left if the game was killed.</summary>
    static void ForgetWhatIsGone(PlayerView player)
    {
        var (notes, puzzle) = (Global.Notes!, player.GetEpisodePuzzleData(player.FarthestEpisodeID));
        var count = notes.seasonHistory.RemoveAll(history => player.GetContentEventInfo(history.seasonID) is null);
        if (puzzle is { PuzzlePieceIndexListInCell: var pieces })
            count += notes.notShownDirection_EpisodePuzzlePieceList
                .RemoveAll(piece => puzzle.CheckPuzzleClear_WithFinalReward() || !pieces.Contains(piece));
        if (count > 0) NotesKeeper.I.SaveNotes();
    }

    public static void CallProtocol_RestoreTimeFromPausedState(long lastPauseTicks)
    {
        if (Global.Player is null || ProtocolManager.I is null) return;
        ProtocolManager.I.Ask<AResponseParam>(ProtocolID.RestoreTimeFromPausedState,
            new Protocol_RestoreTimeFromPausedState.RequestParam { lastPausedTicks = lastPauseTicks });
    }
}
