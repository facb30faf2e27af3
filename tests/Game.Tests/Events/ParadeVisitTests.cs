using Fernwick;

namespace Game.Tests;

/// The parade as a player meets it, from wagon to wagon.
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

    /// Before any news.
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void All_wagons_but_the_last_are_handed_over_without_the_parade(bool hasNews)
    {
        using var visitor = new Visitor(clock: new MovedClock(new(2027, 1, 5, 12, 0, 0)));
        visitor.Enter();
        visitor.GoTo(40, ContentsOpenType.NeverEndingParade, ContentsOpenType.SingleQuest);
        visitor.LookAround();
        // The other one of them introduces itself.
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
        Assert.Equal(hasNews ? [PopupID.Reward, PopupID.SingleQuest] : new[] { PopupID.Reward }, opened);
        Assert.NotEqual(later, Visitor.Player.Record.paradeMission?.UID);

        // The last one to play for opens it.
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
    public void The_parade_comes_by_when_a_level_has_opened_a_wagon()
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

    /// Nobody is paid by somebody they have never met.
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
        visitor.Until(static () => Visitor.Popup == PopupID.PrePlay);
        Assert.True(Visitor.Player.Record.wish!.isRewarded);
        Assert.Equal(first, Visitor.Player.Record.paradeMission!.UID);

        visitor.Press(Key.Escape);
        visitor.WaitLong(ContentsOpenType.NeverEndingParade);
        visitor.ComeIn();
        visitor.Until(static () => Visitor.Popup == PopupID.NeverEndingParade);
        Assert.Equal(first, Visitor.Player.Record.paradeMission!.UID);
        visitor.Until(() => visitor.Find("button") is { IsActive: true });
        visitor.Tap("button");
        visitor.Until(() => Visitor.Player.Record.paradeMission!.UID != first);
        Assert.Empty(visitor.Errors);
    }

    /// Also when the player has never looked at it.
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
    public void A_new_parade_comes_by_itself_unless_the_player_has_looked_at_it(bool hasLooked)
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
    public void What_opens_the_last_wagon_can_be_read_from_the_first_day_on()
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

    /// What is for sale shows itself behind the last wagon, and stands aside there.
    [Fact]
    public void Who_goes_on_touching_after_the_last_wagon_leaves_the_parade_and_buys_nothing()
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

        // Another computer, which knows the parade only from the record, calls nobody to it.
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

    /// The clock may be put right, or another computer's game may come, at that very moment.
    [Fact]
    public void A_prize_arrives_also_when_the_parade_closes_while_it_is_taken_off_its_wagon()
    {
        using var visitor = VisitTheParade();
        // Small ones fly off at once.
        while (Visitor.Player.Record.GetCurrentWagon() is not { boxType: TreasureBoxType.None } wagon || !UIReward.IsWorthALook(wagon.GetReward()!))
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

    /// What was earned waits for the player. The wagons behind it don't, and nobody claims that all have been seen.
    [Theory]
    [InlineData(false, "parade.passed")]
    [InlineData(true, "parade.over")]
    public void Only_who_has_reached_the_last_wagon_is_cheered_when_the_parade_has_passed(bool isLast, string expected)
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

    /// What still waits there counts, too. Who comes from a level hears nothing of it, then or later.
    [Theory, InlineData(false, 1), InlineData(true, 2), InlineData(false, 1, true), InlineData(false, 1, false, true)]
    public void A_parade_that_has_left_meanwhile_says_how_many_wagons_were_opened(bool isOwed, int opened, bool isFromLevel = false,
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
