namespace Fernwick;

/// The ways into a level.
public partial class Global
{
    /// What lies behind the pages makes room for the board.
    public event Action? LevelEntered;

    /// Pays for the level and enters it. A refusal leaves everything as it was; so does a level that does not exist.
    public static void StartInGame_Main(InGameStartInfo startInfo, Action<ProtocolErrorCode>? onFail)
    {
        if (startInfo.saveResult && GoOnInLevel(startInfo.levelCategoryID)) return;
        if (!World.Current.Get<InGameManager>().Init(startInfo))
        {
            onFail?.Invoke(ProtocolErrorCode.InvalidLevel);
            return;
        }
        if (!startInfo.saveResult)
        {
            Enter(startInfo);
            return;
        }
        LevelCalls.CallProtocol_StartInGame(startInfo, (info, error) =>
        {
            if (error == ProtocolErrorCode.Success) Enter(info);
            else onFail?.Invoke(error);
        });
    }

    /// A level that has waited is paid for already. False if it does not exist any more.
    public static bool Resume(WaitingLevel waiting)
    {
        if (!World.Current.Get<InGameManager>().Init(waiting.startInfo)) return false;
        // It counts for what went on when it began.
        SeasonManager.Refresh(GameTimeManager.ToLocal(GameTimeManager.At(waiting.startInfo.enterInGameTicks)));
        waiting.NoteStart();
        Enter(waiting.startInfo, waiting);
        return true;
    }

    /// Back into the level of this kind that rests, just as it stood. False if there is none.
    public static bool GoOnInLevel(int levelCategoryID)
    {
        if (Player is not { } player || RestingLevel.Find(levelCategoryID) is not { } resting) return false;
        var isGone = !resting.IsStillNext(player.Record) || !World.Current.Get<InGameManager>().Init(resting.level.startInfo);
        ProtocolManager.I.Ask<AResponseParam>(ProtocolID.GoOnInLevel, Protocol_GoOnInLevel.RequestParam.For(resting, isGone), _ =>
        {
            if (isGone) return;
            ChangeNotes(notes => notes.lastPlayedLevelCategoryID = levelCategoryID);
            Resume(resting.level);
        });
        return !isGone;
    }

    /// What those have cost that can't go on any more is the player's again.
    public static void SettleRestingLevels()
    {
        foreach (var resting in RestingLevel.All)
            if (!resting.IsStillNext(Player!.Record))
                ProtocolManager.I.Ask<AResponseParam>(ProtocolID.GoOnInLevel, Protocol_GoOnInLevel.RequestParam.For(resting, isGone: true));
    }

    static void Enter(InGameStartInfo startInfo, WaitingLevel? waiting = null)
    {
        PopupManager.I.ClearPopups();
        var level = World.Current.Get<InGameManager>();
        level.Enable();
        level.StartInGame(startInfo, waiting);
        I?.LoadPool_LevelSpecified(level);
        I?.LevelEntered?.Invoke();
        if (PageManager.I.GetCurrPageData() is { PageID: not PageID.NewLobby }) PageManager.I.Replace(PageID.InGame, true);
        // The carnival's wagons have gone with the popups, and the fair behind them, or behind the curtain, would be seen to fade.
        else PageManager.I.Push(PageID.InGame, startInfo.levelCategoryID != LevelCategory.GRANDCARNIVAL && !PageManager.I.IsCurtainDrawn);
    }
}
