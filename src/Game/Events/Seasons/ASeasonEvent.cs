namespace Fernwick;

/// An event of a season as the player meets it.
public abstract class ASeasonEvent(ContentsEventData eventData)
{
    const int WinsUntilKnown = 3, SmallThingsAtOnce = 2;

    public static ASeasonEvent Make(ContentsEventData row) =>
        row.IsFrameDeal ? new SeasonPicture(row) : new SeasonDecoration(row);

    /// Each picture and decoration once, as it was shown last: the latest first, then those to come. One that lacks something and comes back soon
    /// is one of them. Before all stand the cheapest things for coins alone that the player hasn't got.
    public static List<ASeasonEvent> FindGallery()
    {
        var now = GameTimeManager.UtcNow;
        List<ASeasonEvent> all = [.. DataManager.I.GetAllContentEventDatas().GroupBy(static row => row.folder)
            .Select(rows => Make(rows.LastOrDefault(row => row.HasBegun(now)) ?? rows.First()))
            .Select(season => !season.IsCollected && SeasonRules.FindReturn(season.EventData, now) is { } next ? Make(next) : season)
            .Select(static season => Global.SeasonManager.Encore is { } encore && encore.ID == season.ID ? encore : season)
            .OrderBy(static season => !season.HasBegun)
            .ThenBy(season => Math.Abs(now.Ticks - season.EventData.GetStartTicksInUtc()))];
        return [.. all.Where(static season => season.EventData.IsSmall && season.ForSaleCount > 0)
                .OrderBy(static season => season.EventData.coinPrice).Take(SmallThingsAtOnce),
            .. all.Where(static season => !season.EventData.IsSmall || season.IsCollected)];
    }

    /// What lacks the fewest parts of all that coins can finish, and only then what is still to come. Nobody is offered what was over when they came
    /// before they can pay for it: the gallery keeps it.
    public static ASeasonEvent? FindForSale(PlayerView player)
    {
        var seasons = FindGallery();
        return seasons.Where(season => season.HasBegun && IsOffered(season)).MinBy(static season => season.ForSaleCount) ?? seasons.Find(IsOffered);

        bool IsOffered(ASeasonEvent season) => season.ForSaleCount > 0 && player.IsOpenContents(season.EventData.contentsType)
            && (!season.IsOver || season.IsKnown || player.GetCoin() >= season.EventData.PartPrice);
    }

    public ContentsEventData EventData => eventData;
    public int ID => eventData.ID;
    public virtual long StartTicks => eventData.GetStartTime().Ticks;

    public PlayerRecord.SeasonData? Info => Global.Player is { } player ? GetRun(player) : null;
    public virtual PlayerRecord.SeasonData? GetRun(PlayerView player) => player.GetContentEventInfo(ID);
    public bool IsStarted => Info is { } info && !info.IsReadyToStart();
    public virtual bool IsInTime(DateTime localTime) => eventData.IsInTime(localTime);
    public virtual bool HasBegun => eventData.HasBegun(GameTimeManager.UtcNow);
    public bool IsOver => eventData.IsOver(GameTimeManager.UtcNow);
    public virtual bool IsOn => eventData.IsOn(GameTimeManager.UtcNow);

    /// The gallery has all of it, from this year or another.
    public abstract bool IsCollected { get; }
    public bool IsCollectedPart(int order) => Global.Player!.Record.HasInGallery(eventData, order);
    public bool HasAnyPart =>
        Global.Player!.Record.seasonCollectionDataList.Exists(kept => kept.frameOrderList.Count > 0 && eventData.ComesBackAs(kept.ID));

    public bool HasGoldenFrame => Global.Player!.Record.HasGoldenFrame(eventData);
    public bool CanHaveGoldenFrame => SeasonRules.CanHaveGoldenFrame(Global.Player!.Record, eventData);

    /// The player was there, this year or another.
    public bool IsKnown => Info is not null || Global.Player!.Record.seasonCollectionDataList.Exists(kept => eventData.ComesBackAs(kept.ID));

    /// The player looks for it in the gallery or the shop, and has not just met it at the fair.
    public bool IsWanted { get; set; }

    /// Parts that can be had for coins.
    public int ForSaleCount => SeasonRules.CountForSale(Global.Player!.Record, eventData, GameTimeManager.UtcNow);
    protected virtual int MissingCount => ForSaleCount;

    /// What the missing parts are for: "2 more parts, and it can hang on your big tent!"
    public string DescribeWhole() => eventData.IsSmall ? StringDataManager.I.GetString("gallery.small")
        : StringDataManager.I.GetString(eventData.IsDecoration ? "gallery.will_stand" : "gallery.will_hang", MissingCount);

    /// There is something to do in it, and the player has never looked at it.
    public bool IsNew => !IsWhole && IsUnseen;
    protected abstract bool IsUnseen { get; }

    /// Hardly a level has been won for it yet.
    public bool IsNewFor(PlayerView player) => GetRun(player) is { currentObjectiveCount: < WinsUntilKnown };

    /// Something has happened since the player last looked, or waits to be taken: the popup opens by itself.
    public abstract bool HasNews { get; }

    /// All is done and taken. It stays to be looked at.
    public abstract bool IsWhole { get; }

    /// Nobody has to hurry for what is whole.
    public virtual long EndTicks => IsWhole ? 0 : eventData.GetEndTicksInUtc();

    /// Thanks for what is whole, and what comes next, and when, unless another one is there now.
    public virtual string GetThanks()
    {
        var thanks = StringDataManager.I.GetString(eventData.IsFrameDeal
            ? eventData.mainPopupCompletedDescStrID : eventData.mainPopupAfterCongratulationDescStrID);
        return Array.Exists(DataManager.I.GetAllContentEventDatas(), row => row.ID != ID && row.IsInTime(GameTimeManager.Now))
            ? thanks : WithNext(thanks);
    }

    protected static ContentsEventData? Next => DataManager.I.FindNextContentsEventData(GameTimeManager.UtcNow);

    protected static string WithNext(string words) => Next is { } next ? $"{words}\n{next.GetAnnouncement()}" : words;

    /// How many things wait for the player in the popup.
    public abstract int RewardCount { get; }

    /// Nobody has looked for some time, and something can still be had.
    public virtual bool Invites => false;

    /// What this device remembers of this run.
    protected PlayerNotes.SeasonHistory? History => Global.Notes?.GetOrCreateContentEventHistory(ID, StartTicks);

    protected void ChangeHistory(Action<PlayerNotes.SeasonHistory> change) =>
        Global.ChangeNotes(notes => change(notes.GetOrCreateContentEventHistory(ID, StartTicks)));

    public Wait ProcessStartContent() =>
        Ask(ProtocolID.StartContentEvent, _ =>
        {
            SeasonLogs.SendSeasonLog(eventData, ContentProgressType.Start, 0);
            World.Current.Sounds.Play(eventData.contentStartBellSoundID);
        });

    public Wait Ask(ProtocolID id, Action<ASeasonProtocol.ResponseParam>? onSuccess = null) =>
        ProtocolManager.I.Ask(id, new ASeasonProtocol.RequestParam { seasonID = ID, startTicks = StartTicks }, onSuccess);
}
