namespace Fernwick;

/// <summary>Offers a golden frame for a finished picture that has none, and says what it costs.</summary>
public sealed class UIGoldenFrameButton : Component
{
    const int Praises = 3;

    Text _priceText = null!;
    ASeasonEvent _season = null!;

    /// <summary>`_picture` gets the frame, and `_onFramed` is called then.</summary>
    Node _picture = null!;
    Action _onFramed = null!;

    public void Show(ASeasonEvent season, Node picture, Action onFramed)
    {
        (_season, _picture, _onFramed) = (season, picture, onFramed);
        Node.Active = season.CanHaveGoldenFrame;
        if (Node.Active) _priceText.SetNumber(SeasonSales.GetGoldenFramePrice(Global.Player!.Record), "#,0");
    }

    /// <summary>Returns the host's words about the latest golden frame.
    /// Different values of `turn` give different words beside the picture and at the fair.</summary>
    public static string GetPraise(int turn) =>
        StringDataManager.I.GetString($"gallery.framed.{(Global.Player!.Record.CountGoldenFrames() + turn) % Praises}");

    APopup Popup => Node.FindUp<APopup>()!;

    void OnBtn()
    {
        var season = _season;
        UIGalleryQuestion.AskForGoldenFrame(season, Popup.IfHere(() => Buy(season)));
    }

    void Buy(ASeasonEvent season)
    {
        // If the shop was open for more coins, the player may have bought the frame there.
        if (!season.CanHaveGoldenFrame) return;
        var price = SeasonSales.GetGoldenFramePrice(Global.Player!.Record);
        ProtocolManager.I.Ask<ASeasonProtocol.ResponseParam>(ProtocolID.PurchaseGoldenFrame,
            new ASeasonProtocol.RequestParam { seasonID = season.ID, startTicks = season.StartTicks }, _ =>
            {
                _onFramed();
                AFairKeepsake.Cheer(_picture);
                if (!FairDecoration.Shows(season.EventData)) UIGalleryPlaces.PutUp(season, _onFramed);
            }, error =>
            {
                if (error == ProtocolErrorCode.NotEnoughGold) Shop.OpenForCoins(price, Popup.IfHere(() => Buy(season)));
            });
    }
}
