using Fernwick;

namespace Game.Tests;

public class OneLevelTests
{
    /// <summary>Without a player there is nothing to lose, and no fair to go to.</summary>
    [Fact]
    public void A_level_can_be_played_without_the_rest_of_the_game()
    {
        using var visitor = new Visitor(scene: "OneLevel");
        visitor.Until(() => Visitor.Page == PageID.InGame && visitor.Level.State == InGameState.Play);
        Assert.Null(Global.Player);
        visitor.Level.GoalManager.SetMoveCount(1);
        visitor.PlayToTheEnd();
        visitor.Until(() => Visitor.Popup == PopupID.MsgBox);
        PopupManager.I.Pop();
        visitor.Until(() => visitor.Level.State == InGameState.Play);
        Assert.True(visitor.Level.StartInfo.IsForTest);

        visitor.Level.GoalManager.SetMoveCount(99);
        visitor.PlayToTheEnd();
        visitor.Until(() => Visitor.Popup == PopupID.MsgBox);
        Assert.Equal(ResultID.Clear, visitor.Level.ResultID);
        PopupManager.I.Pop();
        visitor.Until(() => visitor.Level.State == InGameState.Play);

        visitor.Tap("options");
        visitor.Tap("leave");
        visitor.Until(() => Visitor.Popup == PopupID.MsgBox);
        Assert.Equal((PageID.InGame, InGameState.Play), (Visitor.Page, visitor.Level.State));
        Assert.Empty(visitor.Errors);
    }

    /// <summary>There is no player who could pay.</summary>
    [Fact]
    public void A_level_played_without_the_rest_of_the_game_sells_nothing()
    {
        using var visitor = new Visitor(scene: "OneLevel");
        visitor.Until(() => Visitor.Page == PageID.InGame && visitor.Level.State == InGameState.Play);
        visitor.Tap("slot1");
        visitor.Until(static () => Visitor.Popup == PopupID.MiniNonCashShop);
        visitor.Wait(1);
        visitor.World.Root.FindAll<UIMiniNonCashShopUnit>()[0].OnBtnPurchase();
        visitor.Wait(1);
        Assert.Equal(PopupID.MsgBox, Visitor.Popup);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The last move may still win.</summary>
    [Fact]
    public void The_last_moves_are_announced_when_the_board_is_at_rest()
    {
        using var visitor = new Visitor(scene: "OneLevel");
        visitor.Until(() => Visitor.Page == PageID.InGame && visitor.Level.State == InGameState.Play);
        visitor.Level.GoalManager.SetMoveCount(ConstDataManager.I.Data.numberOfMovesToShowNotice + 1);
        visitor.TapBoard();
        Assert.Null(visitor.Find("notice"));
        visitor.Until(() => visitor.Find("notice") is not null);
        Assert.False(visitor.Level.Logic.IsPlayingOrWaiting());
    }
}
