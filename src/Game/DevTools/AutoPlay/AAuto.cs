namespace Fernwick;

/// Whoever plays the game unattended. Stays when scenes change, and plays in silence.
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

    /// The run is over, and the game ends with it.
    public void Finish()
    {
        Say("Finished AutoMode");
        Log.Info("AutoPlay", "Finished AutoMode");
        OnFinish();
        World.App.Quit();
    }

    /// The run can't go on. The game stays open, so that somebody may look.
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

    /// The last one to go gives the game back its sound and its pace.
    protected override void OnDestroy()
    {
        if (World.Root.Find<AAuto>() is not null) return;
        World.Sounds.IsEnabled = true;
        RestorePace();
    }
}
