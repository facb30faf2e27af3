namespace Fernwick;

/// <summary>An event of a season as the player sees it: a decoration or a picture.</summary>
public abstract class ASeasonEvent(ContentsEventData eventData)
{
    const int WinsUntilKnown = 3, SmallThingsAtOnce = 2;

    public static ASeasonEvent Make(ContentsEventData row) =>
        row.IsFrameDeal ? new SeasonPicture(row) : new SeasonDecoration(row);

    /// <summary>Returns the things that the gallery lists: first the cheapest small things that the player can buy, then each picture and decoration
    /// once. The latest come first, then those still to come. An event that lacks parts and returns soon is listed with its next run.</summary>
    public static List<ASeasonEvent> FindGallery()
    {
        var now = GameTimeManager.UtcNow;
        List<ASeasonEvent> all = [.. DataManager.I.GetAllContentEventDatas().GroupBy(static row => row.folder)
            .Select(rows => Make(rows.LastOrDefault(row => row.HasBegun(now)) ?? rows.First()))
            .Select(season => !season.IsCollected && SeasonSales.FindReturn(season.EventData, now) is { } next ? Make(next) : season)
            .Select(static season => Global.SeasonManager.Encore is { } encore && encore.ID == season.ID ? encore : season)
            .OrderBy(static season => !season.HasBegun)
            .ThenBy(season => Math.Abs(now.Ticks - season.EventData.GetStartTicksInUtc()))];
        return [.. all.Where(static season => season.EventData.IsSmall && season.ForSaleCount > 0)
                .OrderBy(static season => season.EventData.coinPrice).Take(SmallThingsAtOnce),
            .. all.Where(static season => !season.EventData.IsSmall || season.IsCollected)];
    }

    /// <summary>Returns the event that the shop offers next: of all events that the player can finish for coins, the one that lacks the fewest parts.
    /// An event that was over before the player came is only offered if the player can pay for a part.</summary>
    public static ASeasonEvent? FindForSale(PlayerView player) =>
        FindGallery().Where(season => season.ForSaleCount > 0 && player.IsOpenContents(season.EventData.contentsType)
            && (season.IsKnown || player.GetCoin() >= season.EventData.PartPrice)).MinBy(static season => season.ForSaleCount);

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

    /// <summary>True if the gallery has all parts, from this year or another.</summary>
    public abstract bool IsCollected { get; }
    public bool IsCollectedPart(int order) => Global.Player!.Record.HasInGallery(eventData, order);
    public bool HasAnyPart =>
        Global.Player!.Record.seasonCollectionDataList.Exists(kept => kept.frameOrderList.Count > 0 && eventData.ComesBackAs(kept.ID));

    public bool HasGoldenFrame => Global.Player!.Record.HasGoldenFrame(eventData);
    public bool CanHaveGoldenFrame => SeasonSales.CanHaveGoldenFrame(Global.Player!.Record, eventData);

    /// <summary>True if the player has taken part, this year or another.</summary>
    public bool IsKnown => Info is not null || Global.Player!.Record.seasonCollectionDataList.Exists(kept => eventData.ComesBackAs(kept.ID));

    /// <summary>True if the player has opened the event from the gallery or the shop, and not at the fair.</summary>
    public bool IsWanted { get; set; }

    /// <summary>Parts that the player can buy for coins.</summary>
    public int ForSaleCount => SeasonSales.CountForSale(Global.Player!.Record, eventData, GameTimeManager.UtcNow);
    protected virtual int MissingCount => ForSaleCount;

    /// <summary>Returns what the missing parts are for: "2 more parts, and it can hang on your big tent!"</summary>
    public string DescribeWhole() => eventData.IsSmall ? StringDataManager.I.GetString("gallery.small")
        : StringDataManager.I.GetString(eventData.IsDecoration ? "gallery.will_stand" : "gallery.will_hang", MissingCount);

    /// <summary>True if there is something to do, and the player has never opened the event.</summary>
    public bool IsNew => !IsWhole && IsUnseen;
    protected abstract bool IsUnseen { get; }

    /// <summary>True while the player has won hardly any levels in this run.</summary>
    public bool IsNewFor(PlayerView player) => GetRun(player) is { currentObjectiveCount: < WinsUntilKnown };

    /// <summary>True if something has happened since the last look, or a reward waits. The popup then opens by itself.</summary>
    public abstract bool HasNews { get; }

    /// <summary>True if all is done and collected. The popup can still be opened.</summary>
    public abstract bool IsWhole { get; }

    /// <summary>End of the event in UTC ticks; 0 once the event is whole, since no countdown is needed then.</summary>
    public virtual long EndTicks => IsWhole ? 0 : eventData.GetEndTicksInUtc();

    /// <summary>Returns the thanks for a finished event. Unless another one is running, it also says what comes next, and when.</summary>
    public virtual string GetThanks()
    {
        var thanks = StringDataManager.I.GetString(eventData.IsFrameDeal
            ? eventData.mainPopupCompletedDescStrID : eventData.mainPopupAfterCongratulationDescStrID);
        return Array.Exists(DataManager.I.GetAllContentEventDatas(), row => row.ID != ID && row.IsInTime(GameTimeManager.Now))
            ? thanks : WithNext(thanks);
    }

    protected static ContentsEventData? Next => DataManager.I.FindNextContentsEventData(GameTimeManager.UtcNow);

    protected static string WithNext(string words) => Next is { } next ? $"{words}\n{next.GetAnnouncement()}" : words;

    /// <summary>Rewards that wait for the player in the popup.</summary>
    public abstract int RewardCount { get; }

    /// <summary>True if the player can get something, but hasn't looked for some time.</summary>
    public virtual bool Invites => false;

    /// <summary>This computer's notes about this run.</summary>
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
