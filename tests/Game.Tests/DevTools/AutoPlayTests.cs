using Fernwick;

namespace Game.Tests;

/// <summary>Automatic players walk through the game, and each screen plays itself.</summary>
public class AutoPlayTests
{
    [Fact]
    public void An_automatic_player_gets_its_extra_moves_once_in_each_level()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        var page = PageManager.I.GetCurrPageData()!.Page!;
        for (var level = 0; level < 2; level++)
        {
            visitor.Until(() => visitor.Level.State == InGameState.Play && !UIManager.IsDimmerEnabled());
            var moves = visitor.Level.GoalManager.MoveCount;
            for (var i = 0; i < 2; i++) page.PlayAuto(new() { addMoveCount = 5 });
            Assert.Equal(moves + 5, visitor.Level.GoalManager.MoveCount);
            Assert.True(visitor.Level.Logic.IsAutoUI);
            page.StopAuto();
            Assert.False(visitor.Level.Logic.IsAutoUI);
            visitor.Level.FreeRestart();
        }
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The lucky ladder is not among the expected icons: it disappears if its offer was bought somewhere else before.</summary>
    [Fact]
    public void A_player_who_touches_everything_causes_no_error_for_three_days()
    {
        using var errors = new Errors();
        using var store = new KeyValueStore("");
        var icons = new HashSet<string>();
        for (var day = 0; day < 3; day++)
        {
            using var visit = new CuriousVisit(store, new MovedClock(new(2027, 3, 8 + day, 12, 0, 0)));
            visit.Enter();
            if (day == 0) visit.GoTo(70);
            visit.Explore(3);
            icons.UnionWith(visit.TouchedIcons);
        }
        Assert.Empty(errors.Messages);
        Assert.Superset(new HashSet<string> { nameof(UIParadeIcon), nameof(UILobbyDealPackageIcon), nameof(UIGrandCarnivalIcon) }, icons);
    }

    [Theory]
    [InlineData("play")]
    [InlineData("spend")]
    [InlineData("events")]
    [InlineData("fireworks")]
    public void The_screens_play_themselves_from_level_to_level(string preset)
    {
        var clock = new MovedClock(new(2027, 3, 10, 12, 0, 0));
        using var visitor = new Visitor(clock: clock);
        visitor.Enter();
        visitor.GoTo(70);
        Assert.True(AutoUI.ExecuteAutoUI(DataManager.I.GetData<AutoUIData>(preset)!, 10, 0.5f));
        for (var i = 0; Visitor.Player.Level < 72; i++)
        {
            Assert.True(i < 2000, $"{Visitor.Page} {Visitor.Popup} {visitor.Level.State} {TopDimmer.I.GetDimmerListFormattedString()}");
            visitor.Wait(1);
            // Let the lost lives refill.
            clock.Now = clock.Now.AddMinutes(1);
        }
        Assert.True(AutoUI.StopAutoUI());
        visitor.Wait(0.1f);
        Assert.Equal(1, visitor.World.Clock.Scale);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void A_second_preset_replaces_the_speed_of_the_first()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        Assert.True(AutoUI.ExecuteAutoUI(new() { ID = "first", setGold = -1 }, 10, 100));
        Assert.True(AutoUI.ExecuteAutoUI(new() { ID = "second", setGold = -1 }, 5, 100));
        visitor.Wait(0.1f);
        Assert.Equal((5, true), (visitor.World.Clock.Scale, visitor.World.App.StaysAwake));
        Assert.True(AutoUI.StopAutoUI());
        visitor.Wait(0.1f);
        Assert.Equal((1, false), (visitor.World.Clock.Scale, visitor.World.App.StaysAwake));
    }

    /// <summary>If purchases cost money, the automatic player would ask for more money for ever.</summary>
    [Fact]
    public void Purchases_of_an_automatic_player_cost_no_money()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(70, ContentsOpenType.LobbyDealPackage);
        visitor.LookAround();
        var money = Visitor.Player.PocketMoney;
        var basket = DataManager.I.GetShopItemData(ConstDataManager.I.Data.lobbyDealPackageList[0])!;
        Assert.True(AutoUI.ExecuteAutoUI(new() { ID = "buyer", purchase = true, setGold = -1 }, 1, 0.5f));
        PopupManager.I.Push(PopupID.ShopItemPackageDetail, new UIShopItemPackageDetail.Param(basket));
        visitor.Until(() => Visitor.Player.PurchasedShopItemDataList.Exists(item => item.id == basket.ID));
        Assert.Equal(money, Visitor.Player.PocketMoney);
        Assert.True(AutoUI.StopAutoUI());
        Assert.False(IAPManager.I.GivesForNothing);
        Assert.Empty(visitor.Errors);
    }

    [Theory, InlineData(false), InlineData(true)]
    public void A_finished_carnival_only_begins_again_if_the_preset_says_so(bool isReset)
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(70, ContentsOpenType.GrandCarnival);
        visitor.LookAround();
        Visitor.ChangeRecord(static record => record.grandCarnivalPlayData!.currStage = record.grandCarnivalPlayData.stageDataList.Count + 1);
        Assert.True(Visitor.Player.GrandCarnivalPlayData!.IsFinished());
        PrePlay.ShowPrePlay();
        visitor.Wait(1);
        PopupManager.I.GetCurrPopupData()!.Popup!.PlayAuto(new() { playGrandCarnival = true, resetGrandCarnival = isReset });
        visitor.Until(() => visitor.Level.State == InGameState.Play);
        Assert.Equal(!isReset, Visitor.Player.GrandCarnivalPlayData!.IsFinished());
    }

    [Fact]
    public void The_merge_board_plays_itself_and_leads_home()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(70);
        visitor.LookAround();
        visitor.Tap("build");
        visitor.Until(static () => MergeManager.I is { MergeInputController.Enabled: true } && !UIManager.IsDimmerEnabled());
        var (before, hasRead) = (Visitor.Player.MergeData!.curUID, false);
        for (var i = 0; visitor.Find("play") is null; i++)
        {
            Assert.InRange(i, 0, 200);
            hasRead |= Visitor.Popup == PopupID.MergeCollection;
            if (PopupManager.I.GetCurrPopupData()?.Popup is { } popup) popup.PlayAuto(new());
            else PageManager.I.GetCurrPageData()!.Page!.PlayAuto(new());
            visitor.Wait(1);
        }
        Assert.True(hasRead);
        Assert.InRange(Visitor.Player.MergeData!.curUID, before + 3, uint.MaxValue);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void A_player_of_levels_is_switched_on_and_off()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        PopupManager.I.Push(PopupID.Auto);
        visitor.Wait(1);
        var row = visitor.World.Root.Find<UIAutoList>()!.GetUnit(1)!.Node;
        visitor.Tap(row);
        Assert.True(visitor.World.Root.Find<Auto_InGame_Greedy>() is not null && row.Child("running")!.Active);
        // A tap right after the first one would be ignored.
        visitor.Wait(0.5f);
        visitor.Tap(row);
        Assert.True(visitor.World.Root.Find<Auto_InGame_Greedy>() is null && !row.Child("running")!.Active);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void The_adviser_shows_a_move_and_leaves_the_board_as_it_was()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.Until(() => visitor.Level.Logic.IsAtRest && !UIManager.IsDimmerEnabled());
        var (board, moves) = (Describe(), visitor.Level.GoalManager.MoveCount);
        var adviser = Template.Get("Auto/ManualAuto_InGame_Recommend").Instantiate(visitor.World);
        visitor.Until(() => adviser.Child("cursor")!.Active);
        Assert.Equal((board, moves, 1), (Describe(), visitor.Level.GoalManager.MoveCount, visitor.World.Clock.Scale));

        visitor.Until(static () => !UIManager.IsDimmerEnabled());
        visitor.Tap(visitor.Level.CameraManager.Camera_Board.ToScreen(adviser.Child("cursor")!.WorldPosition));
        visitor.Until(() => visitor.Level.GoalManager.MoveCount == moves - 1);
        visitor.Until(() => !adviser.Child("cursor")!.Active);
        visitor.Until(() => adviser.Child("cursor")!.Active);
        Assert.Empty(visitor.Errors);

        string Describe() => string.Join(' ', visitor.Level.Board.CellsInView.Select(static cell =>
            $"{cell.BaseElement?.ID}/{cell.CoverElement?.ID}/{cell.BaseElement?.View?.Node.IsActive}"));
    }

    static InGameStartInfo Unattended(string player, int count) => new() { autoPlayMode = true, autoPlayCount = count, autoPlayerPath = player };

    [Fact]
    public void A_level_plays_itself_as_often_as_requested()
    {
        using var visitor = Visitor.InLevel(Unattended(HeadlessGame.RandomPlayer, 3));

        visitor.Until(() => visitor.World.Find<AAuto_InGame_RepeatPlay>() is { Enabled: false });
        var results = ((Auto_InGame_RepeatPlay)visitor.World.Find<AAuto_InGame_RepeatPlay>()!).GetResultInfoEnumerator();
        var count = 0;
        while (results.MoveNext()) count += results.Current.resultID == ResultID.None ? 0 : 1;
        Assert.Equal(3, count);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void A_range_of_levels_plays_itself()
    {
        using var visitor = new Visitor(scene: "OneLevel");
        visitor.Until(() => Visitor.Page == PageID.InGame && visitor.Level.State == InGameState.Play);
        var range = Template.Get("Auto/InGame_RepeatRange").Instantiate(visitor.World).Require<Auto_InGame_RepeatRange>();
        var played = new List<string>();
        var isOver = false;
        range.OnFinishedOneLevel += result => played.Add($"{result.level}: {result.playCount}");
        range.OnFinishedAllLevel += () => isOver = true;
        Global.StartInGame_Main(Unattended(HeadlessGame.ThinkingPlayer, 1), null);
        range.Run(1, 1, 2, 2, "");

        visitor.Until(() => isOver);
        Assert.Equal(["1: 2", "2: 2"], played);
        Assert.Empty(visitor.Errors);
    }
}
