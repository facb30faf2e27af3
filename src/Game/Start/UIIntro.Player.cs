namespace Fernwick;

/// <summary>Loads the player's record, and opens the fair or a level. Tells the player of a lost record, and of an interrupted level.</summary>
public sealed partial class UIIntro
{
    /// <summary>Loads the player, or tells why not: the record is damaged,
    /// or a newer version has saved something in it that this one would lose.</summary>
    void LoadPlayer()
    {
        var id = Global.Notes!.ID;
        if (RecordKeeper.I.IsLost(id, out var earlier)) TellOfLoss(id, earlier);
        else if (DamagedSave.FindNewerVersion(id) is { } version)
        {
            _loading.Active = false;
            PopupManager.I.Push(PopupID.GeneralForceOneButton, new UIGeneralForceOneButton.Param(StringDataManager.I.GetString("save_newer.title"),
                StringDataManager.I.GetString("save_newer.desc", version, GameBuild.ApplicationVersion),
                StringDataManager.I.GetString("common.button_quit"), World.App.Quit));
        }
        else AskForPlayer();
    }

    /// <summary>Tells the player that the record is lost. If there is an earlier one, the game goes on with it.</summary>
    void TellOfLoss(string id, PlayerRecord? earlier)
    {
        if (earlier is not null) RecordKeeper.I.SaveRecord(RecordKeeper.MakeKey(id), earlier);
        Tell(StringDataManager.I.GetString("save_lost.title"), earlier is null ? StringDataManager.I.GetString("save_lost.desc_anew")
            : StringDataManager.I.GetString("save_lost.desc", earlier.level), AskForPlayer);
    }

    void AskForPlayer() => PlayerCalls.CallProtocol_GetPlayerRecord(true, error =>
    {
        if (error != ProtocolErrorCode.Success)
        {
            UIGeneralForceOneButton.Show("intro.error_title", "intro.error_desc", "common.button_restart", AskForPlayer);
            return;
        }
        if (Global.TemporaryInfoManager.brokenOff is { oldRecord: { } before }) LevelLogs.TrySendEndInGameLog_SessionFail(before);
        IAPManager.I.InitializeIAP(ConstDataManager.I.Data.store switch
        {
            StoreKind.PocketMoney => new PocketMoneyStore(UIPocketMoney.Show),
            StoreKind.Practice => new PracticeStore(UIPracticeStore.Show),
            _ => null,
        });
        if (Global.TemporaryInfoManager.brokenOff is { } lost && (lost.lostStreak > 0 || lost.lostCurrency != CurrencyType.None))
            TellOfBrokenOffLevel(lost);
        else Enter();
    });

    void TellOfBrokenOffLevel(Protocol_GetPlayerRecord.ResponseParam lost)
    {
        Global.TemporaryInfoManager.brokenOff = null;
        var costs = (lost.lostCurrency, lost.lostStreak) switch
        {
            (CurrencyType.None, var streak) => StringDataManager.I.GetString("broken_off.streak", streak),
            (CurrencyType.Ticket, 0) => StringDataManager.I.GetString("broken_off.ticket"),
            (_, 0) => StringDataManager.I.GetString("broken_off.life"),
            (_, var streak) => StringDataManager.I.GetString("broken_off.life_and_streak", streak),
        };
        var titleID = Global.Notes!.lastPlayedLevelCategoryID == LevelCategory.AllStarArena ? "broken_off.title_round" : "broken_off.title";
        Tell(StringDataManager.I.GetString(titleID, lost.brokenOffLevel), costs, Enter);
    }

    static void Tell(string title, string text, Action onRead) =>
        PopupManager.I.Push(PopupID.General,
            UIGeneral.Param.MakeParamWithOneActionForTextOnly(title, text, StringDataManager.I.GetString("common.button_continue"), onRead));

    /// <summary>Opens the waiting level, or the next one for new players, or else the fair.
    /// The fair also opens if the next level can't be started.</summary>
    void Enter()
    {
        if (WaitingLevel.Load() is { } waiting)
        {
            if (Global.Resume(waiting)) return;
            // A waiting level that no longer exists counts as lost.
            LevelNotes.ForgetWaitingLevel();
            AskForPlayer();
        }
        else if (!Global.TemporaryInfoManager.isBack && LevelStarts.MakeDirectStartInfo() is { } next)
        {
            next.beganByItself = true;
            Global.StartInGame_Main(next, _ => OpenLobby());
        }
        else OpenLobby();
    }

    static void OpenLobby()
    {
        World.Current.Get<InGameManager>().Disable();
        PageManager.I.Replace(PageID.NewLobby, true);
    }
}
