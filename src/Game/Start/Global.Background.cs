namespace Fernwick;

/// <summary>Reacts to pauses and to changes of the clock, and saves a level in play when the game ends.</summary>
public partial class Global
{
    long _lastPauseTicks;

    void OnPaused(bool paused)
    {
        RecordKeeper.I?.OnApplicationPause(paused);
        PageManager.I?.OnCustomApplicationPause(paused);
        if (!paused && _lastPauseTicks > 0) PlayerCalls.CallProtocol_RestoreTimeFromPausedState(_lastPauseTicks);
        _lastPauseTicks = paused ? GameTimeManager.UtcNow.Ticks : 0;
    }

    /// <summary>Checks each frame, at the fair and in a level, whether the clock was set or the computer has slept. Then updates the record, and asks
    /// the server for the right time.</summary>
    protected override void OnUpdate()
    {
        if (!GameTimeManager.HasLeapt || PageManager.I?.GetCurrPageData() is not { PageID: PageID.NewLobby or PageID.InGame }) return;
        if (Player is null || ProtocolManager.I.IsRunning) return;
        PlayerCalls.CallProtocol_RestoreTimeFromPausedState(GameTimeManager.UtcNow.Ticks);
        CloudLink.I?.Time.Ask();
    }

    /// <summary>Called when an event has another run because the clock was set: closes all popups that show a run.</summary>
    static void CloseOldRuns()
    {
        foreach (var data in PageManager.I?.GetCurrPageData()?.GetPopupDataStack() ?? []) if (data.Popup is { ShowsRun: true } popup) popup.Pop();
    }

    void OnFocused(bool hasFocus) => PageManager.I?.OnCustomApplicationFocus(hasFocus);

    /// <summary>Used when the system ends the game. `SecondsInHurry`: most real seconds for the last move, less than the system waits.
    /// `SpeedInHurry`: factor for the speed of this move.</summary>
    const float SecondsInHurry = 2, SpeedInHurry = 10;

    /// <summary>Most real seconds for the last move if the player closes the window.
    /// A longer move is lost: the level goes on from the board's last rest.</summary>
    const float MostSeconds = 20;

    /// <summary>Called when the window is closed or the system ends the game.
    /// Saves a level in play, so that the player loses nothing, and sends what was won last.</summary>
    void OnQuitRequested() => StartRoutine(SaveAndQuit());

    IEnumerator<Wait> SaveAndQuit()
    {
        using var dimmer = TopDimmer.I?.Hold("Global.SaveAndQuit");
        try
        {
            if (World.Find<InGameManager>() is { CanWait: true } level) yield return Wait.For(SaveAtRest(level));
            if (CloudLink.I is { } link) yield return Wait.For(link.SendLast());
        }
        finally
        {
            Quit();
        }
    }

    /// <summary>Plays the last move to its end, fast if the system ends the game. Then saves the level, if the move has not ended it.</summary>
    IEnumerator<Wait> SaveAtRest(InGameManager level)
    {
        // The board is never at rest while a booster is aimed.
        level.Logic.Boosters.PutBack();
        World.Clock.Scale = World.App.MustLeave ? SpeedInHurry : Math.Max(World.Clock.Scale, 1);
        var end = World.Clock.RealNow + (World.App.MustLeave ? SecondsInHurry : MostSeconds);
        while (level.CanWait && !level.IsStill && World.Clock.RealNow < end) yield return Wait.NextFrame;
        if (level.IsStill) WaitingLevel.Save(level);
    }
}
