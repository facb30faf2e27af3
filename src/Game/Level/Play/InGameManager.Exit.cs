namespace Fernwick;

public sealed partial class InGameManager
{
    /// Leaves the level for the fair, or for the `next` level.
    public void ExitInGame(InGameStartInfo? next = null)
    {
        if (StartInfo.IsForTest)
        {
            PopupManager.I.ShowMsgBox("The out-game cannot be entered in test mode");
            return;
        }
        FlyingGoalManager.Clean();
        FlyingSkillPointManager.Clean();
        PopupManager.I.ClearPopups();
        PageManager.I.Replace(PageID.LoadingOutGame, true, next);
    }
}
