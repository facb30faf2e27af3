namespace Fernwick;

/// <summary>Starts levels, and continues levels that the player has left for the fair.</summary>
public partial class Global
{
    /// <summary>Raised when a level opens: the fair must make room for the board.</summary>
    public event Action? LevelEntered;

    /// <summary>Continues the resting level of this category. If there is none, pays for the level and enters it. `onFail`: called if the player
    /// can't pay, or if the level doesn't exist.</summary>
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

    /// <summary>Enters a saved level, which is paid for already. Returns false if the level doesn't exist any more.</summary>
    public static bool Resume(WaitingLevel waiting)
    {
        if (!World.Current.Get<InGameManager>().Init(waiting.startInfo)) return false;
        // The level belongs to the season in which it began.
        SeasonManager.Refresh(GameTimeManager.ToLocal(GameTimeManager.At(waiting.startInfo.enterInGameTicks)));
        waiting.NoteStart();
        Enter(waiting.startInfo, waiting);
        return true;
    }

    /// <summary>Enters the resting level of this category, just as the player left it. Returns false if there is none.</summary>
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

    /// <summary>Gives back the price of resting levels that can't be continued any more.</summary>
    public static void SettleRestingLevels()
    {
        foreach (var resting in RestingLevel.All)
        {
            if (resting.IsStillNext(Player!.Record)) continue;
            TemporaryInfoManager.hasLevelChanged |= resting.level.startInfo.IsStillNext(Player.Record);
            ProtocolManager.I.Ask<AResponseParam>(ProtocolID.GoOnInLevel, Protocol_GoOnInLevel.RequestParam.For(resting, isGone: true));
        }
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
        // Fade the fair out, but not behind the curtain, and not for the carnival: its popups have covered the fair and are closed by now, so the
        // fair would be seen for a moment.
        else PageManager.I.Push(PageID.InGame, startInfo.levelCategoryID != LevelCategory.GrandCarnival && !PageManager.I.IsCurtainDrawn);
    }
}
