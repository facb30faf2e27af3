namespace Fernwick;

/// A row of wagons, taken one after the other. Each opens when its mission is done; one without a mission is open, or for sale. The next parade
/// has others.
public static class ParadeRules
{
    static NeverEndingParadeData[] Rows => DataManager.I.GetDatas<NeverEndingParadeData>(DataManager.Key.NeverEndingParadeData);
    static ConstData Constants => ConstDataManager.I.Data;

    /// Takes the wagon in front, and lays out what the next one asks for. What is bought in the shop is paid for and handed over there.
    public static ProtocolErrorCode ObtainNeverEndingParade(PlayerRecord record, int paradeID)
    {
        if (paradeID == 0) return ProtocolErrorCode.NeverEndingParadeFinished;
        if (DataManager.I.GetNeverEndingParadeData(paradeID) is not { goodsIDType: GoodsIDType.Reward or GoodsIDType.Shop } wagon)
        {
            Log.Error("Protocol", $"ObtainNeverEndingParade failed. ID: {paradeID}");
            return ProtocolErrorCode.Fail;
        }
        if (!IsInFront(record, wagon)) return ProtocolErrorCode.NeverEndingParadeFinished;
        if (!IsWagonOpen(record, wagon)) return ProtocolErrorCode.NotEnoughMissionGoal;
        if (wagon.goodsIDType == GoodsIDType.Shop && !IsBought(record, wagon)) return ProtocolErrorCode.Fail;
        if (wagon.goodsIDType == GoodsIDType.Reward) record.PayReward(wagon.goodsID);
        record.paradeID = ComingWagons(record).SkipWhile(row => row != wagon).ElementAtOrDefault(1)?.ID ?? 0;
        LayOutMission(record);
        return ProtocolErrorCode.Success;
    }

    /// A new parade follows some time after the last one, but not while an open wagon of that waits.
    public static void CheckRefreshNeverEndingParade(PlayerRecord record, DateTime utcNow)
    {
        if (utcNow.Ticks >= record.paradeStartTicks + Period && !HasEarnedWagon(record))
            RefreshNeverEndingParade(record, utcNow);
        else if (record.GetCurrentWagon() is { } wagon && !HasMissionOf(record, wagon)) LayOutMission(record);
        else if (!IsPlanned(record)) PlanMissions(record);
    }

    /// Its offers can be bought once more.
    public static void RefreshNeverEndingParade(PlayerRecord record, DateTime utcNow)
    {
        foreach (var purchase in record.purchasedShopItemDataList ?? [])
            purchase.isPast |= Array.Exists(Rows, row => row.goodsIDType == GoodsIDType.Shop && row.goodsID == purchase.id);
        (record.missedParadeID, record.missedParadeStartTicks) = (record.GetCurrentWagon()?.ID ?? 0, record.paradeStartTicks);
        Pace.BeginParade(record);
        var first = FindFirstWagon(record, utcNow);
        (record.paradeID, record.paradeStartTicks) = (first?.ID ?? 0, utcNow.Ticks);
        record.paradeSize = Pace.GetSizeForDays(record, first?.winCount ?? 0);
        record.paradeMissionBehind = null;
        PlanMissions(record);
        record.LayOutPrizes(GetWagons(record).Where(static row => row.goodsIDType == GoodsIDType.Reward).Select(static row => row.goodsID));
        LayOutMission(record);
    }

    /// Parades for the same pace take turns. As many days lie between two of them as one lasts, at least, so the next one is never the same.
    static NeverEndingParadeData? FindFirstWagon(PlayerRecord record, DateTime utcNow)
    {
        var first = Rows.DistinctBy(static row => row.parade).ForPaceOf(record, static row => row.winCount);
        return first.Length == 0 ? null : first[utcNow.Ticks / Math.Max(Period, 1) % first.Length];
    }

    static long Period => ((long)Constants.neverEndingParadeDuration + Constants.neverEndingParadeCooltime) * TimeSpan.TicksPerMinute;

    static void LayOutMission(PlayerRecord record)
    {
        if (!IsPlanned(record)) PlanMissions(record);
        var begun = record.paradeMissionBehind;
        record.paradeMissionBehind = null;
        record.paradeMission = record.GetCurrentWagon() is not { missionID: not 0 } wagon ? null
            : begun is not null && begun.ID == FindPlanned(record, wagon) ? begun : MakeMission(record, wagon);
    }

    static PlayerRecord.MissionData MakeMission(PlayerRecord record, NeverEndingParadeData wagon) => new()
    {
        UID = record.GenerateNextMissionUID(), ID = FindPlanned(record, wagon), addedTicks = GameTimeManager.UtcNow.Ticks,
        size = IsForEvening(record, wagon) ? Pace.GetSizeForEvening(record, record.paradeSize) : record.paradeSize,
    };

    /// What a won level counts for: the wagon in front, or the next one while that is open and waits, as the first does until the player has met the
    /// parade.
    public static PlayerRecord.MissionData? GetMissionInPlay(PlayerRecord record)
    {
        if (record.paradeMission is not { ID: not 0 } mission) return null;
        if (!mission.IsAchieved()) return mission;
        var front = record.GetCurrentWagon();
        if (ComingWagons(record).SkipWhile(row => row != front).ElementAtOrDefault(1) is not { missionID: not 0 } next) return null;
        return record.paradeMissionBehind is { ID: not 0 } begun ? begun : record.paradeMissionBehind = MakeMission(record, next);
    }

    /// All are chosen at once, so that those of closed wagons can be read: that of its row each, unless the player has the same to do elsewhere, for
    /// the wagon before, or had it in the same place of the last parade. Of several, something that no other wagon wants, nor anybody else later on.
    static void PlanMissions(PlayerRecord record)
    {
        var asked = MissionRules.GetKindsAskedFor(record, typeof(ParadeEvent));
        var (later, last) = (MissionRules.GetKindsAskedFor(record, typeof(ParadeEvent), int.MaxValue), record.paradeMissionIDs.ConvertAll(KindOf));
        var kinds = new List<int>();
        record.paradeMissionIDs = [.. GetWagons(record).Select((wagon, place) =>
        {
            var chosen = wagon.missionID == 0 ? 0 : FindMissions(wagon).MinBy(id => KindOf(id) is var kind
                ? (asked.Contains(kind) || kinds.LastOrDefault() == kind, last.ElementAtOrDefault(place) == kind,
                    later.Contains(kind) || kinds.Contains(kind)) : default);
            kinds.Add(KindOf(chosen));
            return chosen;
        })];

        static int KindOf(int missionID) => DataManager.I.GetMissionData(missionID)?.missionTypeID ?? 0;
    }

    static bool IsPlanned(PlayerRecord record) =>
        GetWagons(record).All(wagon => wagon.missionID == 0 || FindMissions(wagon).Contains(FindPlanned(record, wagon)));

    static int FindPlanned(PlayerRecord record, NeverEndingParadeData wagon) =>
        record.paradeMissionIDs.ElementAtOrDefault(Array.IndexOf(GetWagons(record), wagon));

    /// What a closed wagon will ask for, or less than that on the last day.
    public static MissionData? GetMissionAhead(PlayerRecord record, NeverEndingParadeData wagon) =>
        DataManager.I.GetMissionData(FindPlanned(record, wagon))?.WithSize(
            IsForEvening(record, wagon) ? Pace.GetMostForEvening(record.paradeSize) : record.paradeSize);

    /// Of all wagons behind the one in front.
    public static IEnumerable<MissionData?> GetMissionsAhead(PlayerRecord record) =>
        ComingWagons(record).Skip(1).Where(static wagon => wagon.missionID != 0).Select(wagon => GetMissionAhead(record, wagon));

    /// The wagon in front asks for less than the player has read there before its last day.
    public static bool AsksForLess(PlayerRecord record) =>
        record.paradeMission is { size: > 0 and var size } && size < (record.paradeSize == 0 ? 100 : record.paradeSize);

    /// The last one to play for comes forward on the parade's last day.
    static bool IsForEvening(PlayerRecord record, NeverEndingParadeData wagon) =>
        wagon == GetWagons(record).LastOrDefault(static row => row.missionID != 0)
        && GameTimeManager.UtcNow.Ticks >= GetNeverEndingParadeEndTicks(record) - TimeSpan.TicksPerDay;

    /// What may open it: its own mission first, then those that have its place in other parades for the same pace. They take as many levels.
    static List<int> FindMissions(NeverEndingParadeData wagon)
    {
        var parades = Rows.GroupBy(static row => row.parade).Select(static wagons => wagons.ToArray()).ToList();
        var own = parades.FindIndex(wagons => wagons.Contains(wagon));
        var place = Array.IndexOf(parades[own], wagon);
        return [.. parades[own..].Concat(parades[..own]).Where(wagons => wagons[0].winCount == parades[own][0].winCount && wagons.Length > place)
            .Select(wagons => wagons[place].missionID).Where(static id => id != 0)];
    }

    /// The mission in hand is what opens it.
    static bool HasMissionOf(PlayerRecord record, NeverEndingParadeData wagon) =>
        wagon.missionID == 0 ? record.paradeMission is null or { ID: 0 }
            : record.paradeMission is { ID: not 0 } mission && FindMissions(wagon).Contains(mission.ID);

    // ---- the wagons that pass now

    /// None behind the last one.
    public static NeverEndingParadeData[] GetWagons(PlayerRecord record) =>
        DataManager.I.GetNeverEndingParadeData(record.paradeID) is { } next ? GetWagonsWith(next) : [];

    static NeverEndingParadeData[] GetWagonsWith(NeverEndingParadeData wagon) => Array.FindAll(Rows, row => row.parade == wagon.parade);

    public static int GetCurrNeverEndingParadeID(this PlayerView player) => player.Record.GetCurrNeverEndingParadeID();
    public static int GetCurrNeverEndingParadeID(this PlayerRecord record) => record.GetCurrentWagon()?.ID ?? 0;

    /// The first one from the player's on that is no offer, or one that was not bought; none at the end.
    public static NeverEndingParadeData? GetCurrentWagon(this PlayerRecord record) =>
        ComingWagons(record).FirstOrDefault(row => !IsBought(record, row));

    static IEnumerable<NeverEndingParadeData> ComingWagons(PlayerRecord record) => GetWagons(record).SkipWhile(row => row.ID != record.paradeID);

    static bool IsBought(PlayerRecord record, NeverEndingParadeData wagon) =>
        wagon.goodsIDType == GoodsIDType.Shop && record.IsPurchasedShopItem(wagon.goodsID, wagon.goodsID);

    /// Nothing before it is still to be taken. One that was bought just now is there, too.
    static bool IsInFront(PlayerRecord record, NeverEndingParadeData wagon) =>
        ComingWagons(record).SkipWhile(row => row != wagon && IsBought(record, row)).FirstOrDefault() == wagon;

    public static bool IsWagonOpen(PlayerRecord record, NeverEndingParadeData wagon) =>
        wagon.missionID == 0 || HasMissionOf(record, wagon) && record.paradeMission.IsAchieved();

    /// Whether something that was played for waits to be taken.
    public static bool HasEarnedWagon(PlayerRecord record) =>
        record.GetCurrentWagon() is { missionID: not 0 } wagon && IsWagonOpen(record, wagon);
    public static bool HasEarnedWagon(PlayerView player) => HasEarnedWagon(player.Record);

    /// Whether a wagon is left that asks for something else than money.
    public static bool HasWagonToPlayFor(PlayerView player) => player.Record.GetCurrentWagon() is { missionID: not 0 };

    /// Of this parade.
    public static int CountOpenedWagons(PlayerRecord record) =>
        DataManager.I.GetNeverEndingParadeData(record.paradeID) is { } next ? CountWagonsBefore(next) : 0;

    static int CountWagonsBefore(NeverEndingParadeData wagon) =>
        GetWagonsWith(wagon).TakeWhile(row => row != wagon).Count(static row => row.missionID != 0);

    /// What is for sale comes beside them.
    public static int CountWagonsToPlayFor(NeverEndingParadeData wagon) => GetWagonsWith(wagon).Count(static row => row.missionID != 0);

    /// Behind it there is nothing left to play for.
    public static bool IsLastWagon(PlayerView player) =>
        player.GetCurrNeverEndingParadeID() == GetWagons(player.Record).LastOrDefault(static row => row.missionID != 0)?.ID;

    /// The last parade that has left with closed wagons, after some were opened: when it began, and how many of how many those were. What waits to be
    /// taken is one of them.
    public static (long Start, int Opened, int All)? FindMissed(PlayerRecord record, DateTime utcNow)
    {
        var isLast = utcNow.Ticks >= GetNeverEndingParadeEndTicks(record);
        var (front, start) = isLast ? (record.GetCurrentWagon(), record.paradeStartTicks)
            : (DataManager.I.GetNeverEndingParadeData(record.missedParadeID), record.missedParadeStartTicks);
        if (front is not { missionID: not 0 }) return null;
        var opened = CountWagonsBefore(front) + (isLast && HasEarnedWagon(record) ? 1 : 0);
        return opened > 0 && opened < CountWagonsToPlayFor(front) ? (start, opened, CountWagonsToPlayFor(front)) : null;
    }

    // ---- its time

    public static long GetNeverEndingParadeEndTicks(PlayerView player) => GetNeverEndingParadeEndTicks(player.Record);
    public static long GetNeverEndingParadeEndTicks(PlayerRecord record) =>
        record.paradeStartTicks + Constants.neverEndingParadeDuration * TimeSpan.TicksPerMinute;

    /// When others come, in UTC.
    public static long GetNextParadeTicks(PlayerView player) => player.Record.paradeStartTicks + Period;

    /// It passes now, and has a wagon left; or it has passed, and what was earned waits.
    public static bool IsNeverEndingParadeOn(PlayerView player) =>
        player.IsOpenContents(ContentsOpenType.NeverEndingParade) && !player.IsAbusingState() && player.GetCurrNeverEndingParadeID() != 0
        && (GameTimeManager.UtcNow.Ticks < GetNeverEndingParadeEndTicks(player) || HasEarnedWagon(player));
}
