namespace Fernwick;

/// <summary>Tells the player once that another one of their games goes on here, and that the former one was kept.</summary>
public sealed class TwoGamesStep : ALobbyStep
{
    protected override IEnumerable<Announcement> Announce(PlayerView player)
    {
        if (CloudLink.I is { IsSignedIn: true } && RecordKeeper.I.NotesOn(Global.Notes!.ID).isAsideNews)
            yield return new(AnnouncementKind.Service, Tell);
    }

    static IEnumerator<Wait> Tell()
    {
        var player = Global.Notes!.ID;
        var showsThem = false;
        yield return Wait.For(Show(PopupID.MsgConfirm, new UIMsgConfirm.Param
        {
            Title = StringDataManager.I.GetString("two_games.title"), Contents = StringDataManager.I.GetString("two_games.desc"),
            YesButton = StringDataManager.I.GetString("other_games.show"), NoButton = StringDataManager.I.GetString("common.button_continue"),
            swapButtonPosition = true, OnConfirmAction = isYes => showsThem = isYes,
        }));
        // If a restart of the game has closed the question, and not the player, ask again the next time.
        if (PageManager.I.GetCurrPageData()?.PageID != PageID.NewLobby) yield break;
        RecordKeeper.I.ChangeNotes(player, static notes => notes.isAsideNews = false);
        if (showsThem) yield return Wait.For(Show(PopupID.OtherGames));
    }
}
