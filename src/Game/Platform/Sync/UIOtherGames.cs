namespace Fernwick;

/// The player's games that were laid aside, and the one from before the sign-in. Each can go on in place of the present one.
public sealed class UIOtherGames : APopup
{
    Node _content = null!;

    public override PopupID PopupID => PopupID.OtherGames;

    protected override void OnUISetInfo()
    {
        foreach (var row in _content.Children.ToArray()) row.Destroy();
        foreach (var (index, game) in CloudLink.I.OtherGames.Index())
            Template.Get("UI/Screens/Popup/OtherGames/OtherGame").Instantiate(World, _content).Require<UIOtherGame>().Show(index, game);
    }
}

public sealed class UIOtherGame : Component
{
    Text _place = null!, _coins = null!;
    int _index;

    public void Show(int index, PlayerRecord game)
    {
        _index = index;
        _place.Value = StringDataManager.I.GetString("other_games.place", game.level, Math.Max(game.FarthestEpisodeID, 1));
        _coins.SetNumber(game.GetCoin());
    }

    void OnBtnTake()
    {
        CloudLink.I.TakeOtherGame(_index);
        CloudLink.ShowRefreshLoading();
    }
}

/// Tells the player once that two computers have played on without each other's progress, and that both games were kept.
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
            YesButton = StringDataManager.I.GetString("common.button_continue"), NoButton = StringDataManager.I.GetString("other_games.show"),
            closeAtMarginClick = false, OnConfirmAction = goesOn => showsThem = !goesOn,
        }));
        // If a restart of the game has closed the question, and not the player, ask again the next time.
        if (PageManager.I.GetCurrPageData()?.PageID != PageID.NewLobby) yield break;
        RecordKeeper.I.ChangeNotes(player, static notes => notes.isAsideNews = false);
        if (showsThem) yield return Wait.For(Show(PopupID.OtherGames));
    }
}
