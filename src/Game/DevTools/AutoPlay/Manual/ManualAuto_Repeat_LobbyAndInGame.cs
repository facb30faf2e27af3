namespace Fernwick;

/// <summary>Goes from the fair into a level, and back when the level is over, again and again.</summary>
public sealed class ManualAuto_Repeat_LobbyAndInGame : Component
{
    const float Pause = 1;

    protected override void OnCreate()
    {
        World.Scenes.Keep(Node);
        StartRoutine(Process());
    }

    IEnumerator<Wait> Process()
    {
        while (true)
        {
            yield return Wait.Seconds(Pause);
            if (UIManager.IsDimmerEnabled() || PageManager.I?.GetCurrPageData() is not { } page) continue;
            var popup = page.GetCurrPopupData();
            var isOver = InGameManager.I is { State: InGameState.End or InGameState.Fail };
            if (page.PageID == PageID.InGame && popup is not null && isOver) InGameManager.I!.ExitInGame();
            else if (page.PageID == PageID.NewLobby && popup is null) PrePlay.ShowPrePlay();
            else if (page.PageID == PageID.NewLobby && popup?.Popup is UIPrePlay offer) offer.PlayAuto(new());
        }
    }
}
