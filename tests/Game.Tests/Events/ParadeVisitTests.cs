using Fernwick;

namespace Game.Tests;

/// <summary>The parade as a player meets it, from wagon to wagon.</summary>
public sealed class ParadeVisitTests
{
    static Visitor VisitTheParade()
    {
        var visitor = new Visitor(clock: new MovedClock(new(2027, 1, 5, 12, 0, 0)));
        visitor.Enter();
        visitor.GoTo(40, ContentsOpenType.NeverEndingParade);
        visitor.LookAround();
        return visitor;
    }

    /// <summary>The prize comes before any news.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Prizes_of_all_wagons_but_the_last_are_paid_without_the_parade_popup(bool hasNews)
    {
        using var visitor = new Visitor(clock: new MovedClock(new(2027, 1, 5, 12, 0, 0)));
        visitor.Enter();
        visitor.GoTo(40, ContentsOpenType.NeverEndingParade, ContentsOpenType.SingleQuest);
        visitor.LookAround();
        // Let the other event introduce itself, too.
        visitor.ComeIn();
        visitor.LookAround();
        List<PopupID> opened = [];
        visitor.Opened += opened.Add;
        var first = FillWagon();
        visitor.ComeIn();
        visitor.LookAround();
        Assert.DoesNotContain(PopupID.NeverEndingParade, opened);
        Assert.NotEqual(first, Visitor.Player.Record.paradeMission?.UID);
        var later = FillWagon();
        opened.Clear();
        if (hasNews) Global.ChangeNotes(static notes => (notes.showRefreshWishUID, notes.hasReadOfHardLevels) = (Visitor.Player.Wish!.UID, true));
        visitor.ComeIn();
        visitor.LookAround();
        Assert.Equal([PopupID.Reward], opened);
        Assert.NotEqual(later, Visitor.Player.Record.paradeMission?.UID);

        // The last wagon that can be won opens the parade's popup.
        while (!ParadeRules.IsLastWagon(Visitor.Player))
        {
            FillWagon();
            visitor.ComeIn();
            visitor.LookAround();
        }
        FillWagon();
        opened.Clear();
        visitor.ComeIn();
        visitor.LookAround();
        Assert.Contains(PopupID.NeverEndingParade, opened);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void The_result_of_a_level_that_opens_a_wagon_shows_the_parade()
    {
        using var visitor = VisitTheParade();
        Visitor.ChangeRecord(static record => record.paradeMission!.progress = record.paradeMission.GetRow()!.missionGoalCount - 1);
        visitor.StartLevel();
        visitor.Until(static () => !UIManager.IsDimmerEnabled());
        for (var i = 0; i < 3; i++) visitor.TapBoard();
        visitor.WinLevel(0);
        visitor.Until(() => visitor.World.Root.Find<UIParadeTrain>(false) is not null);
        visitor.LeaveResult();
        Assert.Empty(visitor.Errors);
    }

    /// <summary>Other prizes are paid meanwhile.</summary>
    [Fact]
    public void The_first_wagon_waits_until_the_parade_has_introduced_itself()
    {
        using var visitor = new Visitor(clock: new MovedClock(new(2027, 1, 5, 12, 0, 0)));
        visitor.Enter();
        visitor.GoTo(42, ContentsOpenType.NeverEndingParade, ContentsOpenType.SingleQuest);
        visitor.LookAround();
        Global.ChangeNotes(static notes =>
        {
            notes.toldContents.Remove(ContentsOpenType.NeverEndingParade);
            (notes.lastShowAppearParadeTicks, notes.lastOpenedParadeTicks) = (0, 0);
        });
        visitor.StartLevel();
        visitor.WinLevel(0);
        var first = FillWagon();
        Visitor.Fulfil(static record => record.wish!);
        visitor.Wait(2);
        visitor.Tap("powerUps");
        visitor.Until(static () => Visitor.Popup == PopupID.NeverEndingParade);
        Assert.True(Visitor.Player.Record.wish!.isRewarded);
        Assert.Equal(first, Visitor.Player.Record.paradeMission!.UID);
        visitor.Until(() => visitor.Find("button") is { IsActive: true });
        visitor.Tap("button");
        visitor.Until(() => Visitor.Player.Record.paradeMission!.UID != first);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The player need not have opened the parade's popup.</summary>
    [Fact]
    public void With_each_wagon_a_longer_parade_passes_through_the_fair()
    {
        using var visitor = VisitTheParade();
        var train = visitor.World.Root.Find<FairParade>()!.Node.Child("train")!;
        for (var opened = 1; opened <= 2; opened++)
        {
            Assert.False(train.IsActive);
            FillWagon();
            visitor.ComeIn();
            visitor.Until(() => train.IsActive || Visitor.Popup == PopupID.Reward);
            if (!train.IsActive) visitor.TakeReward();
            visitor.Until(() => train.IsActive);
            Assert.Equal(opened, train.FindAll<Image>(false).Count(static image => image.Node.Name == "rider"));
            visitor.Until(() => !train.IsActive);
        }
        Assert.Empty(visitor.Errors);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_new_parade_opens_by_itself_unless_the_player_has_looked_at_it(bool hasLooked)
    {
        using var visitor = VisitTheParade();
        Global.ChangeNotes(static notes => (notes.lastShowAppearParadeTicks, notes.lastOpenedParadeTicks) = (0, 0));
        if (hasLooked)
        {
            visitor.Tap("parade");
            visitor.Until(static () => Visitor.Popup == PopupID.NeverEndingParade);
            visitor.LookAround();
        }
        List<PopupID> opened = [];
        visitor.Opened += opened.Add;
        visitor.ComeIn();
        visitor.LookAround();
        Assert.Equal(!hasLooked, opened.Contains(PopupID.NeverEndingParade));
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void The_mission_of_the_last_wagon_can_be_read_from_the_first_day_on()
    {
        using var visitor = VisitTheParade();
        visitor.Tap("parade");
        visitor.Until(static () => Visitor.Popup == PopupID.NeverEndingParade);
        visitor.Wait(1);
        var last = visitor.World.Root.FindAll<UIParadeListUnit>(false).MaxBy(static wagon => wagon.Row.ID)!;
        var (window, task) = (visitor.Find("window")!.Rect!.WorldBox, last.Node.Find("task")!);
        Assert.False(window.Contains(task.Rect!.WorldBox.Center));
        visitor.World.Input.MovePointer(window.Center);
        for (var i = 0; i < 20; i++)
        {
            visitor.World.Input.TurnWheel(-1);
            visitor.Wait(0.1f);
        }
        Assert.True(window.Contains(task.Rect!.WorldBox.Center));
        Assert.Equal(ParadeRules.GetMissionAhead(Visitor.Player.Record, last.Row)!.GetDescription(), task.Find<Text>()!.Value);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>Wagons for sale only appear after the last one that can be won.</summary>
    [Fact]
    public void Touches_after_the_last_wagon_close_the_parade_and_buy_nothing()
    {
        using var visitor = VisitTheParade();
        while (ParadeRules.HasEarnedWagon(Visitor.Player) || Visitor.Player.Record.paradeMission is not null)
        {
            FillWagon();
            visitor.Tap("parade");
            visitor.Until(static () => Visitor.Popup == PopupID.NeverEndingParade);
            visitor.Wait(0.5f);
            Assert.All(visitor.World.Root.FindAll<UIParadeListUnit>(false), static wagon => Assert.Equal(GoodsIDType.Reward, wagon.Row.goodsIDType));
            visitor.Tap("button");
            visitor.TakeReward();
            visitor.Until(static () => Visitor.Popup == PopupID.NeverEndingParade && !UIManager.IsDimmerEnabled());
            visitor.Wait(0.5f);
            if (Visitor.Player.Record.paradeMission is not null) visitor.Press(Key.Escape);
            visitor.Wait(0.5f);
        }
        Assert.NotNull(visitor.Find("price"));
        visitor.Tap("button");
        visitor.Until(static () => Visitor.Popup == PopupID.None);
        Assert.Equal(GoodsIDType.Shop, Visitor.Player.Record.GetCurrentWagon()?.goodsIDType);

        // A computer without notes about this parade doesn't open it either.
        Visitor.Player.Record.paradeMission = new();
        Global.ChangeNotes(static notes => (notes.lastShowAppearParadeTicks, notes.lastOpenedParadeTicks) = (0, 0));
        List<PopupID> opened = [];
        visitor.Opened += opened.Add;
        visitor.ComeIn();
        visitor.LookAround();
        Assert.DoesNotContain(PopupID.NeverEndingParade, opened);
        Assert.False(visitor.Find("parade")!.Find("alert")!.IsActive);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void The_small_train_keeps_its_wagons_when_the_last_one_is_bought()
    {
        using var visitor = VisitTheParade();
        while (Visitor.Player.Record.GetCurrentWagon()?.goodsIDType != GoodsIDType.Shop) TakeWagon(visitor);
        visitor.Tap("parade");
        visitor.Until(static () => Visitor.Popup == PopupID.NeverEndingParade && !UIManager.IsDimmerEnabled());
        var wagons = CountWagons();
        Visitor.ChangeRecord(static record =>
        {
            var item = DataManager.I.GetShopItemData(record.GetCurrentWagon()!.goodsID)!;
            (record.purchasedShopItemDataList ??= []).Add(new() { id = item.ID });
            FairEvents.Purchase(record, item, new(GameTimeManager.UtcNow, record.level));
        });
        PopupManager.I.Push(PopupID.OutGameOption);
        visitor.Wait(1);
        visitor.Press(Key.Escape);
        visitor.Until(static () => Visitor.Popup == PopupID.NeverEndingParade && !UIManager.IsDimmerEnabled());
        Assert.Equal((6, 6), (wagons, CountWagons()));
        Assert.Empty(visitor.Errors);

        int CountWagons() => visitor.World.Root.Find<UIParade>()!.Node.FindAll<Image>(false).Count(static image => image.Node.Name == "rider");
    }

    /// <summary>While the prize leaves its wagon, the clock may be corrected, or a game from another computer may arrive.</summary>
    [Fact]
    public void A_prize_arrives_even_if_the_parade_closes_while_it_leaves_its_wagon()
    {
        using var visitor = VisitTheParade();
        // Skip small prizes, which fly off at once.
        while (Visitor.Player.Record.GetCurrentWagon() is not { boxType: TreasureBoxType.None } wagon || !UIReward.DeservesBox(wagon.GetReward()!))
            TakeWagon(visitor);
        FillWagon();
        visitor.Tap("parade");
        visitor.Until(static () => Visitor.Popup == PopupID.NeverEndingParade);
        visitor.Tap("button");
        visitor.Until(static () => TopDimmer.I.Contains("UIParade.Obtain"));
        PopupManager.I.ClearPopups();
        visitor.Until(static () => Visitor.Popup == PopupID.Reward);
        Assert.Empty(visitor.Errors);
    }

    static void TakeWagon(Visitor visitor)
    {
        FillWagon();
        ProtocolManager.I.Ask<AResponseParam>(ProtocolID.ObtainNeverEndingParade,
            new Protocol_ObtainNeverEndingParade.RequestParam { paradeID = Visitor.Player.GetCurrNeverEndingParadeID() });
        visitor.Wait(0.1f);
    }

    /// <summary>An earned prize waits for the player, but the wagons behind it are gone. The text must not say that all were opened.</summary>
    [Theory]
    [InlineData(false, "parade.passed")]
    [InlineData(true, "parade.over")]
    public void The_end_of_a_parade_is_only_cheered_if_the_last_wagon_was_reached(bool isLast, string expected)
    {
        var clock = new MovedClock(new(2027, 1, 5, 12, 0, 0));
        using var visitor = new Visitor(clock: clock);
        visitor.Enter();
        visitor.GoTo(40, ContentsOpenType.NeverEndingParade);
        visitor.LookAround();
        while (isLast && !ParadeRules.IsLastWagon(Visitor.Player)) TakeWagon(visitor);
        FillWagon();
        clock.Now = clock.Now.AddDays(5);
        visitor.Tap("parade");
        visitor.Until(static () => Visitor.Popup == PopupID.NeverEndingParade);
        visitor.Wait(0.5f);
        visitor.Tap("button");
        visitor.TakeReward();
        visitor.Until(static () => Visitor.Popup == PopupID.NeverEndingParade && !UIManager.IsDimmerEnabled());
        Assert.Contains(visitor.World.Root.FindAll<Text>(false), text => text.Key == expected);
        Assert.Equal(isLast, visitor.Find("confetti") is not null);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>A wagon whose prize wasn't taken yet (`isOwed`) counts, too. Players who come from a level aren't told, then or later.</summary>
    [Theory, InlineData(false, 1), InlineData(true, 2), InlineData(false, 1, true), InlineData(false, 1, false, true)]
    public void After_a_parade_the_fair_says_how_many_wagons_were_opened(bool isOwed, int opened, bool isFromLevel = false,
        bool isNextHere = false)
    {
        var clock = new MovedClock(new(2027, 1, 5, 12, 0, 0));
        using var visitor = new Visitor(clock: clock);
        visitor.Enter();
        visitor.GoTo(40, ContentsOpenType.NeverEndingParade);
        visitor.LookAround();
        var wagons = ParadeRules.CountWagonsToPlayFor(Visitor.Player.Record.GetCurrentWagon()!);
        var first = FillWagon();
        while (Visitor.Player.Record.paradeMission!.UID == first)
        {
            visitor.ComeIn();
            visitor.LookAround();
        }
        if (isOwed) FillWagon();
        clock.Now = clock.Now.AddDays(5);
        if (isNextHere) Visitor.ChangeRecord(static record => ParadeRules.RefreshNeverEndingParade(record, GameTimeManager.UtcNow));
        List<string> told = [];
        for (var i = 0; i < 2; i++)
        {
            Global.TemporaryInfoManager.isBack = isFromLevel && i == 0;
            visitor.ComeIn();
            for (var time = 0f; time < 12; time += 0.5f)
            {
                visitor.Wait(0.5f);
                told.AddRange(ToastManager.I.Node.FindAll<TweeningToastMessage>().Select(static toast => toast.Message));
                if (Visitor.Popup != PopupID.None) visitor.LookAround();
            }
        }
        var gone = StringDataManager.I.GetString(isNextHere ? "parade.new" : "parade.gone", opened, wagons);
        if (isFromLevel) Assert.DoesNotContain(gone, told);
        else Assert.Equal([gone], told.Distinct());
        Assert.Empty(visitor.Errors);
    }

    static uint FillWagon()
    {
        Visitor.Fulfil(static record => record.paradeMission!);
        return Visitor.Player.Record.paradeMission!.UID;
    }
}
