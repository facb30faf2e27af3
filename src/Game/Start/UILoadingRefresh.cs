namespace Fernwick;

/// <summary>The page that is shown before the game restarts with a record from another computer or account.</summary>
public sealed class UILoadingRefresh : APage
{
    /// <summary>Seconds for which the page is shown, long enough to read its text.</summary>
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
