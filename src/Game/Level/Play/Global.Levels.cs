namespace Fernwick;

/// The ways into a level.
public partial class Global
{
    /// What lies behind the pages makes room for the board.
    public event Action? LevelEntered;

    /// Pays for the level and enters it. A refusal leaves everything as it was; so does a level that does not exist.
    public static void StartInGame_Main(InGameStartInfo startInfo, Action<ProtocolErrorCode>? onFail)
    {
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
        // The player has not been in the fair yet, which would say what the level counts for.
        SeasonManager.Refresh(GameTimeManager.ToLocal(GameTimeManager.At(waiting.startInfo.enterInGameTicks)));
        Enter(waiting.startInfo, waiting);
        return true;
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
