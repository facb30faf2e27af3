namespace Fernwick;

/// <summary>Rules of the parade: a row of wagons that the player takes one after the other. Each opens when its mission is done. Wagons without a
/// mission are open, or for sale. The next parade has other wagons.</summary>
public static class ParadeRules
{
    static NeverEndingParadeData[] Rows => DataManager.I.GetDatas<NeverEndingParadeData>();
    static ConstData Constants => ConstDataManager.I.Data;

    /// <summary>Takes the wagon in front, and prepares the mission of the next one.
    /// A wagon that is for sale must be bought in the shop before.</summary>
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

    /// <summary>Begins a new parade some time after the last one, but not while an open wagon waits.
    /// Also replaces missions that an update has removed.</summary>
    public static void CheckRefreshNeverEndingParade(PlayerRecord record, DateTime utcNow)
    {
        if (utcNow.Ticks >= record.paradeStartTicks + Period && !HasEarnedWagon(record))
            RefreshNeverEndingParade(record, utcNow);
        else if (record.GetCurrentWagon() is { } wagon && !HasMissionOf(record, wagon)) LayOutMission(record);
        else if (!IsPlanned(record)) PlanMissions(record);
    }

    /// <summary>Begins a new parade. Its offers can be bought again.</summary>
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

    /// <summary>Returns the first wagon of the next parade. Parades for players who win equally many levels take turns,
    /// one in each `Period`.</summary>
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

    /// <summary>Returns the mission that levels count for: that of the wagon in front,
    /// or of the next one if the first is open and waits to be taken.</summary>
    public static PlayerRecord.MissionData? GetMissionInPlay(PlayerRecord record)
    {
        if (record.paradeMission is not { ID: not 0 } mission) return null;
        if (!mission.IsAchieved()) return mission;
        var front = record.GetCurrentWagon();
        if (ComingWagons(record).SkipWhile(row => row != front).ElementAtOrDefault(1) is not { missionID: not 0 } next) return null;
        return record.paradeMissionBehind is { ID: not 0 } begun ? begun : record.paradeMissionBehind = MakeMission(record, next);
    }

    /// <summary>Chooses the missions of all wagons at once, so that players can read what the closed ones ask for. Avoids, in this order: types that
    /// events ask for now, and the type of the wagon before; the type of the same wagon in the last parade; types that events ask for later, or that
    /// another wagon has. If several missions are equally good, takes the one in the wagon's row.</summary>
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

    /// <summary>Returns what a closed wagon will ask for. On the last day this can be less.</summary>
    public static MissionData? GetMissionAhead(PlayerRecord record, NeverEndingParadeData wagon) =>
        DataManager.I.GetMissionData(FindPlanned(record, wagon))?.WithSize(
            IsForEvening(record, wagon) ? Pace.GetMostForEvening(record.paradeSize) : record.paradeSize);

    /// <summary>Returns the missions of all wagons behind the one in front.</summary>
    public static IEnumerable<MissionData?> GetMissionsAhead(PlayerRecord record) =>
        ComingWagons(record).Skip(1).Where(static wagon => wagon.missionID != 0).Select(wagon => GetMissionAhead(record, wagon));

    /// <summary>True if the wagon in front has a smaller mission than usual, because it is the last one and the parade ends soon.</summary>
    public static bool AsksForLess(PlayerRecord record) =>
        record.paradeMission is { size: > 0 and var size } && size < (record.paradeSize == 0 ? 100 : record.paradeSize);

    /// <summary>True for the last wagon with a mission, on the parade's last day.</summary>
    static bool IsForEvening(PlayerRecord record, NeverEndingParadeData wagon) =>
        wagon == GetWagons(record).LastOrDefault(static row => row.missionID != 0)
        && GameTimeManager.UtcNow.Ticks >= GetNeverEndingParadeEndTicks(record) - TimeSpan.TicksPerDay;

    /// <summary>Returns missions of equal length that can open a wagon:
    /// its own, and those at the same place of other parades with the same `winCount`.</summary>
    static List<int> FindMissions(NeverEndingParadeData wagon)
    {
        var parades = Rows.GroupBy(static row => row.parade).Select(static wagons => wagons.ToArray()).ToList();
        var own = parades.FindIndex(wagons => wagons.Contains(wagon));
        var place = Array.IndexOf(parades[own], wagon);
        return [.. parades[own..].Concat(parades[..own]).Where(wagons => wagons[0].winCount == parades[own][0].winCount && wagons.Length > place)
            .Select(wagons => wagons[place].missionID).Where(static id => id != 0)];
    }

    /// <summary>True if the player's current mission opens this wagon.</summary>
    static bool HasMissionOf(PlayerRecord record, NeverEndingParadeData wagon) =>
        wagon.missionID == 0 ? record.paradeMission is null or { ID: 0 }
            : record.paradeMission is { ID: not 0 } mission && FindMissions(wagon).Contains(mission.ID);

    // ---- wagons of this parade

    /// <summary>Returns the wagons of the parade; none once the last one is taken.</summary>
    public static NeverEndingParadeData[] GetWagons(PlayerRecord record) =>
        DataManager.I.GetNeverEndingParadeData(record.paradeID) is { } next ? GetWagonsWith(next) : [];

    static NeverEndingParadeData[] GetWagonsWith(NeverEndingParadeData wagon) => Array.FindAll(Rows, row => row.parade == wagon.parade);

    public static int GetCurrNeverEndingParadeID(this PlayerView player) => player.Record.GetCurrNeverEndingParadeID();
    public static int GetCurrNeverEndingParadeID(this PlayerRecord record) => record.GetCurrentWagon()?.ID ?? 0;

    /// <summary>Returns the wagon in front, or null at the end. Skips wagons that were bought.</summary>
    public static NeverEndingParadeData? GetCurrentWagon(this PlayerRecord record) =>
        ComingWagons(record).FirstOrDefault(row => !IsBought(record, row));

    static IEnumerable<NeverEndingParadeData> ComingWagons(PlayerRecord record) => GetWagons(record).SkipWhile(row => row.ID != record.paradeID);

    static bool IsBought(PlayerRecord record, NeverEndingParadeData wagon) =>
        wagon.goodsIDType == GoodsIDType.Shop && record.IsPurchasedShopItem(wagon.goodsID, wagon.goodsID);

    /// <summary>True if no wagon before this one is left. Also true for a wagon that was bought just now.</summary>
    static bool IsInFront(PlayerRecord record, NeverEndingParadeData wagon) =>
        ComingWagons(record).SkipWhile(row => row != wagon && IsBought(record, row)).FirstOrDefault() == wagon;

    public static bool IsWagonOpen(PlayerRecord record, NeverEndingParadeData wagon) =>
        wagon.missionID == 0 || HasMissionOf(record, wagon) && record.paradeMission.IsAchieved();

    /// <summary>True if a wagon is open because its mission is done, and waits to be taken.</summary>
    public static bool HasEarnedWagon(PlayerRecord record) =>
        record.GetCurrentWagon() is { missionID: not 0 } wagon && IsWagonOpen(record, wagon);
    public static bool HasEarnedWagon(PlayerView player) => HasEarnedWagon(player.Record);

    /// <summary>True if the wagon in front has a mission.</summary>
    public static bool HasWagonToPlayFor(PlayerView player) => player.Record.GetCurrentWagon() is { missionID: not 0 };

    /// <summary>Returns how many wagons with a mission the player has taken in this parade.</summary>
    public static int CountOpenedWagons(PlayerRecord record) =>
        DataManager.I.GetNeverEndingParadeData(record.paradeID) is { } next ? CountWagonsBefore(next) : 0;

    static int CountWagonsBefore(NeverEndingParadeData wagon) =>
        GetWagonsWith(wagon).TakeWhile(row => row != wagon).Count(static row => row.missionID != 0);

    /// <summary>Returns how many wagons of this parade have a mission. Those for sale don't count.</summary>
    public static int CountWagonsToPlayFor(NeverEndingParadeData wagon) => GetWagonsWith(wagon).Count(static row => row.missionID != 0);

    /// <summary>True if the wagon in front is the last one with a mission.</summary>
    public static bool IsLastWagon(PlayerView player) =>
        player.GetCurrNeverEndingParadeID() == GetWagons(player.Record).LastOrDefault(static row => row.missionID != 0)?.ID;

    /// <summary>Returns the last parade that has left with closed wagons, if the player had opened some: its start, the number of opened wagons, and
    /// the number of all. A wagon that waits to be taken counts as opened. Null otherwise.</summary>
    public static (long Start, int Opened, int All)? FindMissed(PlayerRecord record, DateTime utcNow)
    {
        var isLast = utcNow.Ticks >= GetNeverEndingParadeEndTicks(record);
        var (front, start) = isLast ? (record.GetCurrentWagon(), record.paradeStartTicks)
            : (DataManager.I.GetNeverEndingParadeData(record.missedParadeID), record.missedParadeStartTicks);
        // A parade noted as missed may still be running: the clock was ahead for a while, and has been put right.
        if (front is not { missionID: not 0 } || !isLast && start >= record.paradeStartTicks) return null;
        var opened = CountWagonsBefore(front) + (isLast && HasEarnedWagon(record) ? 1 : 0);
        return opened > 0 && opened < CountWagonsToPlayFor(front) ? (start, opened, CountWagonsToPlayFor(front)) : null;
    }

    // ---- times

    public static long GetNeverEndingParadeEndTicks(PlayerView player) => GetNeverEndingParadeEndTicks(player.Record);
    public static long GetNeverEndingParadeEndTicks(PlayerRecord record) =>
        record.paradeStartTicks + Constants.neverEndingParadeDuration * TimeSpan.TicksPerMinute;

    /// <summary>Returns when the next parade comes, in UTC ticks.</summary>
    public static long GetNextParadeTicks(PlayerView player) => player.Record.paradeStartTicks + Period;

    /// <summary>True while the parade passes and has a wagon left, and after that while an earned wagon waits.</summary>
    public static bool IsNeverEndingParadeOn(PlayerView player) =>
        player.IsOpenContents(ContentsOpenType.NeverEndingParade) && !player.IsAbusingState() && player.GetCurrNeverEndingParadeID() != 0
        && (GameTimeManager.UtcNow.Ticks < GetNeverEndingParadeEndTicks(player) || HasEarnedWagon(player));
}
