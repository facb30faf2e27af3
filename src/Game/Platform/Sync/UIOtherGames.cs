namespace Fernwick;

/// <summary>Lists the saved games. Each can go on in place of the present one.</summary>
public sealed class UIOtherGames : APopup
{
    Node _content = null!;
    Text _description = null!;

    public override PopupID PopupID => PopupID.OtherGames;

    protected override void OnUISetInfo()
    {
        if (CloudLink.I.Providers.SignedInWith is [var provider, ..])
            _description.Value = StringDataManager.I.GetString("other_games.desc_account", provider);
        foreach (var row in _content.Children.ToArray()) row.Destroy();
        foreach (var game in OtherGames.All)
            Template.Get("UI/Screens/Popup/OtherGames/OtherGame").Instantiate(World, _content).Require<UIOtherGame>().Show(game);
    }
}

public sealed class UIOtherGame : Component
{
    Text _place = null!, _coins = null!;
    PlayerRecord _game = null!;

    public void Show(PlayerRecord game)
    {
        _game = game;
        _place.Value = StringDataManager.I.GetString("other_games.place", game.level, Math.Max(game.FarthestEpisodeID, 1));
        _coins.SetNumber(game.GetCoin());
    }

    void OnBtnTake()
    {
        OtherGames.Take(_game);
        CloudLink.ShowRefreshLoading();
    }
}
