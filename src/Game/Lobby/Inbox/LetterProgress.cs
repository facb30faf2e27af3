namespace Fernwick;

/// <summary>Today's letter from somebody who has missed the player. Only the host reminds of it: levels don't count for a letter.</summary>
public sealed class LetterProgress : ALevelProgress
{
    public override bool IsFor(int levelCategoryID) => false;
    public override State? Of(PlayerView player) => null;

    public override State? FindGoal(PlayerView player) =>
        MissedYouEvent.HasLetter(player.Record) ? new(0, 0, Icon) { IsWaiting = true, SinceDay = Calendar.Today } : null;

    public override void Open() => (PageManager.I.GetCurrPageData()?.Page as UINewLobby)?.MovePanelWithFocus(PanelID.LobbyInbox);
}
