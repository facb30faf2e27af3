namespace Fernwick;

/// The way to the player's record of another computer or account: the game begins anew with it.
public sealed class UILoadingRefresh : APage
{
    /// Seconds: long enough to read why.
    float _durationMin = 2;

    public override PageID PageID => PageID.LoadingRefresh;
    protected override bool OnUIBtnEscape() => true;
    protected override void OnUIPushAfterFade() => StartRoutine(Process());

    IEnumerator<Wait> Process()
    {
        yield return Wait.Seconds(_durationMin);
        Global.I.RestartApplication();
    }
}
