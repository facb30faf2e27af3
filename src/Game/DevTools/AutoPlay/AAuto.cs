namespace Fernwick;

/// <summary>Base of all automatic players. Turns off the sound while one of them runs, and keeps its node when scenes change.</summary>
public abstract class AAuto : Component
{
    readonly bool _dontDestroy = true;

    protected sealed override void OnCreate()
    {
        if (_dontDestroy) World.Scenes.Keep(Node);
        World.Sounds.IsEnabled = false;
        OnAwake();
    }

    protected virtual void OnAwake() { }
    protected virtual void OnFinish() { }

    /// <summary>Ends the run and the game.</summary>
    public void Finish()
    {
        Say("Finished AutoMode");
        Log.Info("AutoPlay", "Finished AutoMode");
        OnFinish();
        World.App.Quit();
    }

    /// <summary>Ends a run that can't go on. The game stays open, so that somebody can look at it.</summary>
    public void FinishWithError(string errorMsg)
    {
        if (errorMsg == "") errorMsg = "Some error has been occured";
        Say(errorMsg);
        Log.Error("AutoPlay", errorMsg);
        RestorePace();
    }

    void RestorePace() => (World.Clock.Scale, World.App.FrameRate, World.App.FramesForPicture) = (1, 60, 1);

    void Say(string message)
    {
        Enabled = false;
        PopupManager.I?.ShowMsgBox(message);
    }

    /// <summary>Turns the sound on again and sets the usual speed, unless another automatic player still runs.</summary>
    protected override void OnDestroy()
    {
        if (World.Root.Find<AAuto>() is not null) return;
        World.Sounds.IsEnabled = true;
        RestorePace();
    }
}
