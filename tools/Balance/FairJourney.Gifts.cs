using Fernwick;

namespace Balance;

sealed partial class FairJourney
{
    const int WelcomeBasket = 11, HoneyBasket = 12;

    static PlayerView Player => Global.Player!;

    /// <summary>Takes all gifts and rewards that wait for a player at the fair.</summary>
    void TakeGifts(bool isReturn)
    {
        Ask(ProtocolID.SetLastLobbyUpdateTime, new Protocol_SetLastLobbyUpdateTime.RequestParam());
        if (OvernightPresent.Find(Record, GameTimeManager.UtcNow) is not null)
            Ask(ProtocolID.TakeOvernightPresent, new Protocol_TakeOvernightPresent.RequestParam());
        if (LevelStarts.HasMilestoneReward(Player))
            Claim("milestones", ProtocolID.GetLevelMilestoneReward, new Protocol_GetLevelMilestoneReward.RequestParam());
        if (isReturn) Claim("daily bonus", ProtocolID.ClaimDailyBonusReward, new Protocol_ClaimDailyBonusReward.RequestParam());
        if (Record.IsOpenContents(ContentsOpenType.SingleQuest) && Record.wish is { isRewarded: false } wish && wish.IsAchieved())
            Claim("wishes", ProtocolID.ClaimSingleQuest, new Protocol_ClaimSingleQuest.RequestParam { missionUID = wish.UID });
        if (Record.IsOpenContents(ContentsOpenType.BasicMission)) TakeMissions();
        if (Record.IsOpenContents(ContentsOpenType.Bingo)) TakeBingo();
        if (Record.IsOpenContents(ContentsOpenType.NeverEndingParade))
            while (ParadeRules.HasEarnedWagon(Record))
                Claim("parade", ProtocolID.ObtainNeverEndingParade,
                    new Protocol_ObtainNeverEndingParade.RequestParam { paradeID = Record.GetCurrNeverEndingParadeID() });
        if (!isReturn) SpendPocketMoney();
        TakeSeason();
        if (!isReturn) BuyNextForFair();
        if (!isReturn) BuyPartInGallery();
        CompeteInLeague();
        CompeteInRace();
        if (!HasLevels) CompeteInArena();
    }

    void Claim(string name, ProtocolID id, ARequestParam request) => Take(name, () => Ask(id, request));

    /// <summary>Buys the welcome basket first, and then a honey basket whenever there is enough pocket money.</summary>
    void SpendPocketMoney()
    {
        if (PocketMoney.IsDue(Record, GameTimeManager.UtcNow)) Ask(ProtocolID.GetPocketMoney, new Protocol_GetPocketMoney.RequestParam());
        if (!Record.IsPurchasedShopItem(WelcomeBasket, DataManager.I.GetShopItemData(WelcomeBasket)!.groupID)) Buy(WelcomeBasket);
        else Buy(HoneyBasket);

        void Buy(int item)
        {
            var product = DataManager.I.GetIAPData(DataManager.I.GetShopItemData(item)!.iapID)!;
            if (Record.pocketMoney >= product.Price * 100)
                Claim("pocket money", ProtocolID.PurchaseShopItem, new Protocol_PurchaseShopItem.RequestParam { productID = product.productID });
        }
    }

    void TakeMissions()
    {
        Global.ChangeNotes(static notes => notes.lastShownBasicMissionProgress = Record.basicMissionData.currentMissionData?.progress ?? 0);
        Ask(ProtocolID.CheckRefreshBasicMission, new Protocol_CheckRefreshBasicMission.RequestParam());
        while (Record.basicMissionData is { ID: not 0, currentMissionData: { isRewarded: false } mission } && mission.IsAchieved())
            Claim("missions", ProtocolID.BasicMissionGetReward, new Protocol_BasicMissionGetReward.RequestParam());
    }

    /// <summary>Takes the prizes of bingo, and goes on with the cell that the game recommends.</summary>
    void TakeBingo()
    {
        var UID = Record.bingoMissionData!.UID;
        if (Record.bingoMissionData.GetPlayingMissionData() is { isRewarded: false } cell && cell.IsAchieved())
            Claim("bingo", ProtocolID.ClaimBingoMissionCellReward,
                new Protocol_ClaimBingoMissionCellReward.RequestParam { bingoMissionUID = UID, coord = cell.coord });
        if (Record.bingoMissionData!.HasBingoMissionLineReward())
            Claim("bingo", ProtocolID.ClaimBingoMissionReward, new Protocol_ClaimBingoMissionReward.RequestParam { bingoMissionUID = UID });
        var bingo = Record.bingoMissionData!;
        if (!bingo.IsBingoMissionRewardedMax() && !bingo.HasPlayingMission() && BingoCells.FindRecommendedCell(bingo, World.Random) is { } next)
            Ask(ProtocolID.ChangePlayingBingoMissionCoord,
                new Protocol_ChangePlayingBingoMissionCoord.RequestParam { playingMissionCoord = next.coord });
    }

    // ---- the season

    void TakeSeason()
    {
        var events = Global.SeasonManager;
        events.Refresh(GameTimeManager.Now);
        foreach (var season in events.Activated.ToArray())
        {
            var request = new ASeasonProtocol.RequestParam { seasonID = season.ID, startTicks = season.StartTicks };
            if (!season.IsStarted) Ask(ProtocolID.StartContentEvent, request);
            if (season is SeasonPicture picture) Unwrap(picture);
            else while (season.RewardCount > 0)
            {
                var isLast = season.Info!.IsCompletedButDidNotReceiveFinalReward();
                Claim("season", isLast ? ProtocolID.GetFinalRewardContentEvent : ProtocolID.GetRewardContentEvent, request);
            }
        }
        events.Refresh(GameTimeManager.Now);
    }

    void Unwrap(SeasonPicture picture)
    {
        foreach (var frame in picture.WrappedFrames.Where(frame => frame.IsFreeItem && picture.IsReady(frame)).ToArray())
            Claim("season", ProtocolID.PurchaseContentEvent, new Protocol_PurchaseContentEvent.RequestParam
            {
                seasonID = picture.ID, startTicks = picture.StartTicks, order = frame.order,
            });
    }

    /// <summary>Buys the next small thing for the fair if the player has put aside enough for it, or has twice its price.</summary>
    void BuyNextForFair()
    {
        if (!Record.IsOpenContents(ContentsOpenType.Merge) || OvernightPresent.IsAhead(Record)) return;
        if (ASeasonEvent.FindGallery()[0] is not { EventData: { IsSmall: true, coinPrice: var price }, IsCollected: false } next)
        {
            // The player has all small things.
            _putAside = 0;
            return;
        }
        if (Record.GetCoin() < (_putAside < price ? 2 * price : price)) return;
        _putAside = Math.Max(0, _putAside - price);
        Take("things for the fair", () => Ask(ProtocolID.PurchaseContentEvent,
            new Protocol_PurchaseContentEvent.RequestParam { seasonID = next.ID, startTicks = next.StartTicks }));
    }

    /// <summary>Buys the cheapest part of a picture or decoration in the gallery, one in each visit.</summary>
    void BuyPartInGallery()
    {
        if (!Record.IsOpenContents(ContentsOpenType.SeasonPackage)
            || ASeasonEvent.FindGallery().Where(static season => season is { EventData.IsSmall: false, ForSaleCount: > 0 })
                .MinBy(static season => season.EventData.PartPrice) is not { } season) return;
        var request = new Protocol_PurchaseContentEvent.RequestParam { seasonID = season.ID, startTicks = season.StartTicks };
        if (season is SeasonPicture picture) request.order = picture.WrappedFrames.First(picture.IsNextForSale).order;
        else if (!season.IsStarted) Ask(ProtocolID.StartContentEvent, request);
        Pay("gallery", season.EventData.PartPrice, FactorForPictures, ProtocolID.PurchaseContentEvent, request);
    }

    // ---- days of each event

    public Dictionary<string, EventDays> Events { get; } = [];

    void NoteEvents(int day)
    {
        var seasons = Global.SeasonManager.Activated.Where(static season => season.IsInTime(GameTimeManager.Now)).ToArray();
        foreach (var season in seasons.Where(static season => season.IsStarted))
            if (season is EncorePicture) Note("Encore", season.StartTicks, season.IsWhole, season.Info!.frameOrderList.Count);
            else if (season is SeasonPicture) Note("Picture", season.StartTicks, season.IsWhole, season.Info!.frameOrderList.Count);
            else Note("Decoration", season.StartTicks, season.IsWhole, season.Info!.missionDataList.Count(static mission => mission.isRewarded));
        if (Array.Find(seasons, static season => season is not EncorePicture) is { } now)
        {
            var isDone = Array.TrueForAll(seasons, static season => season.IsStarted && season.IsWhole);
            Note("Season, with encores", now.StartTicks, isDone, seasons.Length);
        }
        if (Record.IsOpenContents(ContentsOpenType.SingleQuest) && Record.wish is { } wish)
            Note("Wish of the day", wish.addedTicks, wish.IsAchieved(), wish.IsAchieved() ? 1 : 0);
        if (Record.IsOpenContents(ContentsOpenType.BasicMission) && Record.basicMissionData is { ID: not 0 } missions)
            Note("Fair tasks", missions.UID, !missions.IsPlaying(), missions.currentSequence + (missions.IsPlaying() ? 0 : 1));
        if (Record.IsOpenContents(ContentsOpenType.NeverEndingParade))
            Note("Parade", Record.paradeStartTicks, Record.paradeMission is null, CountTakenWagons());
        if (Record.IsOpenContents(ContentsOpenType.Bingo) && Record.bingoMissionData is { } bingo)
            Note("Bingo", bingo.UID, bingo.IsBingoMissionRewardedMax(), bingo.missionDataList!.Count(static cell => cell.IsAchieved()));
        if (Record.IsOpenContents(ContentsOpenType.GrandCarnival) && Record.grandCarnivalPlayData is { UID: > 0 } carnival)
            Note("Carnival", carnival.UID, carnival.IsFinished(), carnival.IsFinished() ? carnival.stageDataList.Count : carnival.currStage - 1);

        void Note(string name, long start, bool isDone, int parts)
        {
            if (!Events.TryGetValue(name, out var days)) Events[name] = days = new();
            days.Note(day, _allWins, start, isDone, parts);
        }
    }

    /// <summary>Counts the wagons of the parade before the current one. Wagons for sale come last, and don't count.</summary>
    static int CountTakenWagons() =>
        ParadeRules.GetWagons(Record).TakeWhile(static wagon => wagon.missionID != 0 && wagon.ID != Record.paradeID).Count();

    // ---- contests with other players

    void CompeteInLeague()
    {
        var league = Global.ContestManager.ForestLeague;
        if (ForestLeagueStandings.GetForestLeagueStage(Player) == ForestLeagueStage.Over
            && IsAnswered(onEnd => league.Fetch(FetchData.InTheFair, onEnd)))
        {
            var rank = Player.Contests.CalculateForestLeagueRanking();
            Claim("league", ProtocolID.ForestLeagueGetReward, new Protocol_ForestLeagueGetReward.RequestParam { rank = rank });
        }
        if (ForestLeagueStandings.GetForestLeagueStage(Player) == ForestLeagueStage.Lapsed) Enter(ForestLeagueSequence.None);
        if (ForestLeagueStandings.GetForestLeagueStage(Player) == ForestLeagueStage.Open && HasPlayers(league))
            Enter(ForestLeagueSequence.IsPlaying);

        void Enter(ForestLeagueSequence next)
        {
            PlayerRecord.ContestData.GetForestLeagueContentsCycleTime(GameTimeManager.Now, out var from, out var to);
            Claim("league", ProtocolID.ForestLeagueProgressSequence,
                new Protocol_ForestLeagueProgressSequence.RequestParam { nextSeq = next, leagueStart = from, leagueEnd = to });
        }
    }

    /// <summary>Asks for the rivals after each level, because rivals make progress while the player plays.</summary>
    void CompeteInRace()
    {
        var race = Global.ContestManager.PonyRace;
        if (PonyRaceStandings.GetPonyRaceStage(Player) is PonyRaceStage.Running or PonyRaceStage.Over)
            IsAnswered(onEnd => race.Fetch(FetchData.AfterLevel with { LifeTimeInSeconds = 0 }, onEnd));
        if (PonyRaceStandings.GetPonyRaceStage(Player) == PonyRaceStage.Over)
        {
            var rank = Player.Contests.CalculatePonyRaceRanking();
            Claim("races", ProtocolID.PonyRaceGetReward, new Protocol_PonyRaceGetReward.RequestParam { rank = rank });
        }
        if (PonyRaceStandings.GetPonyRaceStage(Player) != PonyRaceStage.Open || !HasPlayers(race)) return;
        PlayerRecord.ContestData.GetPonyRaceContentsCycleTime(GameTimeManager.Now, out var from, out _);
        Ask(ProtocolID.PonyRaceProgressSequence,
            new Protocol_PonyRaceProgressSequence.RequestParam { nextSeq = PonyRaceSequence.IsPlaying, raceStartTicks = from.Ticks });
    }

    void CompeteInArena()
    {
        var arena = Global.ContestManager.AllStarArena;
        if (AllStarArenaStandings.GetAllStarArenaStage(Player) == AllStarArenaStage.Over
            && IsAnswered(onEnd => arena.Fetch(FetchData.InTheFair, onEnd)))
        {
            var rank = Player.CalculateAllStarArenaRanking();
            Claim("arena", ProtocolID.AllStarArenaGetReward, new Protocol_AllStarArenaGetReward.RequestParam { rank = rank });
        }
        if (AllStarArenaStandings.GetAllStarArenaStage(Player) == AllStarArenaStage.Lapsed) Enter(AllStarArenaSequence.None);
        if (AllStarArenaStandings.GetAllStarArenaStage(Player) == AllStarArenaStage.Open && HasPlayers(arena))
            Enter(AllStarArenaSequence.IsPlaying);

        void Enter(AllStarArenaSequence next)
        {
            var run = Record.allStarArenaPlayData!;
            Claim("arena", ProtocolID.AllStarArenaProgressSequence, new Protocol_AllStarArenaProgressSequence.RequestParam
            {
                nextSeq = next, arenaStart = new(run.startTicks), arenaEnd = new(run.endTicks), arenaEntered = ContestManager.SyncedUtcNow,
            });
        }
    }

    bool HasPlayers(AMatching contest) => IsAnswered(onEnd => contest.Prepare(FetchData.InTheFair, false, onEnd));

    /// <summary>Runs the game until the cloud has answered on another thread.</summary>
    bool IsAnswered(Action<Action<bool>> question)
    {
        bool? answer = null;
        question(isDone => answer = isDone);
        for (; answer is null; Thread.Yield()) World.Step(1 / 60f);
        Step();
        return answer.Value;
    }
}
