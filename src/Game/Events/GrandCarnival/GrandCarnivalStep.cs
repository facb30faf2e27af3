namespace Fernwick;

/// New wagons are shown once.
public sealed class GrandCarnivalStep : ALobbyStep
{
    public override bool HasResult => Global.Player is { } player && GrandCarnivalRules.HasWonLevel(player);

    /// Whoever has asked for the next level of the road gets that: the wagons show themselves to who comes to stay.
    public override int Patience => HasOpening ? int.MaxValue : base.Patience;

    /// Nothing comes between the levels of a wagon. Its last one leaves time for the others.
    public override bool IsUnderWay => HasResult && Global.Player!.GrandCarnivalPlayData is { } run
        && run.GetCurrStageData()?.GetLevelData(run.currLevel + 1) is not null;

    /// Whoever comes out of one of their levels is at the wagons again, and in the fair only after that: but not on the way to the next one, while
    /// no present is due.
    public static bool LeadsBack => Global.Player is { } player && GrandCarnivalRules.IsGrandCarnivalPlaying(player)
        && Global.Notes!.lastPlayedLevelCategoryID == LevelCategory.GRANDCARNIVAL
        && !(Global.TemporaryInfoManager is { goesOn: true, wantsCard: false } && GrandCarnivalRules.MayGoOn(player));

    public override IEnumerator<Wait> Process()
    {
        if (Global.Player is not { } player || !GrandCarnivalRules.IsGrandCarnivalPlaying(player)) yield break;
        if (GrandCarnivalRules.IsGrandCarnivalOver(player.GrandCarnivalPlayData!))
            yield return ProtocolManager.I.Ask<AResponseParam>(ProtocolID.RefreshGrandCarnival, new Protocol_RefreshGrandCarnival.RequestParam());
        if (Arrival.GoesOn && GrandCarnivalRules.MayGoOn(Global.Player!))
        {
            yield return ProtocolManager.I.Ask<AResponseParam>(ProtocolID.ClearGrandCarnivalLevel,
                new Protocol_ClearGrandCarnivalLevel.RequestParam());
            yield break;
        }
        var (run, notes) = (Global.Player!.GrandCarnivalPlayData!, Global.Notes!);
        var isNew = run.remainObtainedStar == 0 && MayOfferAnother && notes.ShowRefreshGrandCarnival(run.UID);
        if (isNew) yield return Wait.For(ShowNew(World.Root.FindAll<UIGrandCarnivalIcon>(true).FirstOrDefault(), PopupID.GrandCarnival));
        else if (run.remainObtainedStar > 0 && MaySettle) yield return Wait.For(Show(PopupID.GrandCarnival));
    }
}
