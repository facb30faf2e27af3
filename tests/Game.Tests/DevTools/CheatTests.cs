using Fernwick;

namespace Game.Tests;

/// The console of developers, typed into as they do.
public sealed class CheatTests
{
    /// These end the game, or let it begin anew.
    static readonly string[] farewells =
    [
        "showAutoPopup", "autoUIComponent", "win", "lose", "changeLevel", "changeEpisode", "leaveIsland", "changeLanguage", "changeResTheme", "setTutorialOn",
        "forcedQuit", "forcedANR", "forcedError",
    ];

    static IEnumerable<CheatData> Commands(bool isInLevel) =>
        DataManager.I.GetDatas<CheatData>(DataManager.Key.CheatData)
            .Where(row => row.availablePageCategory.Length > 0 == isInLevel && !farewells.Contains(row.ID));

    static void Type(Visitor visitor, string line)
    {
        visitor.Until(static () => !UIManager.IsDimmerEnabled());
        UIManager.I.OnBtnCheat();
        visitor.World.Input.Type(line);
        visitor.Wait(0.02f);
        visitor.World.Input.PressKey(Key.Return);
        visitor.Wait(0.1f);
    }

    /// What it is refused for, if it is.
    static string Try(Visitor visitor, CheatData row)
    {
        var line = string.Join(' ', [row.ID, .. row.paramExamples]);
        Type(visitor, line);
        var isRefused = Visitor.Popup == PopupID.MsgBox;
        var reason = (PopupManager.I.GetCurrPopupData()?.Param as UIMsgBox.Param)?.Contents;
        ComeToRest(visitor);
        return isRefused ? $"{line}: {reason}" : "";
    }

    /// Whatever the fair wants to say. In another season the game begins anew.
    static void ComeToRest(Visitor visitor)
    {
        for (var quiet = 0; quiet < 20; quiet++)
        {
            visitor.World.Step(1 / 60f);
            visitor.Until(static () => Visitor.Page is PageID.NewLobby or PageID.InGame && !UIManager.IsDimmerEnabled());
            if (Visitor.Popup == PopupID.None) continue;
            PopupManager.I.ClearPopups();
            quiet = 0;
        }
    }

    [Fact]
    public void Each_command_understands_its_own_example()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.Level.Logic.ImpatientInput = false;
        visitor.Level.Logic.CaptureSnapshot();
        visitor.Level.Logic.CaptureSnapshot();
        var refused = Commands(true).Select(row => Try(visitor, row)).ToList();
        Type(visitor, "win");
        visitor.Until(() => visitor.Level.State == InGameState.End);

        visitor.GoTo(100);
        ComeToRest(visitor);
        ProtocolManager.I.Request(ProtocolID.Cheat, new Protocol_Cheat.RequestParam { cheat = "changeepisode 3" }, null);
        Type(visitor, "setSpringEvent1");
        ComeToRest(visitor);
        refused.AddRange(Commands(false).Select(row => Try(visitor, row)));
        Assert.Equal([], refused.Where(static line => line != ""));
    }

    /// The options hold the level's time still.
    [Fact]
    public void A_level_is_won_from_over_its_options()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        PopupManager.I.Push(PopupID.InGameOption);
        visitor.Wait(0.5f);
        Type(visitor, "win");
        visitor.Until(() => visitor.Level.State == InGameState.End);
        visitor.Tap("next");
        Assert.Empty(visitor.Errors);
    }

    /// The level that was being played hasn't broken off, and its options hold nothing still any more.
    [Fact]
    public void Another_level_begins_from_over_the_options_of_this_one()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        PopupManager.I.Push(PopupID.InGameOption);
        visitor.Wait(0.5f);
        Type(visitor, "changeLevel 20");
        visitor.Until(static () => Visitor.Page == PageID.NewLobby);
        Assert.Equal((20, 1), (Visitor.Player.Level, visitor.World.Clock.Scale));
        Assert.Empty(visitor.Errors);
    }

    /// As the greeting of a season does, which ends by itself while the fair keeps the player's hands off.
    [Fact]
    public void The_console_stays_in_reach_when_what_lies_below_it_ends()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        using var hold = TopDimmer.I.Hold("Arrival");
        PopupManager.I.Push(PopupID.MsgBox, new UIMsgBox.Param(), "Arrival");
        visitor.Wait(1);
        UIManager.I.OnBtnCheat();
        visitor.Wait(1);
        PopupManager.I.Pop(PopupID.MsgBox);
        visitor.Wait(0.5f);
        visitor.Press(Key.Escape);
        visitor.Wait(0.5f);
        Assert.Equal((PopupID.None, true), (Visitor.Popup, UIManager.IsDimmerEnabled()));
        Assert.Empty(visitor.Errors);
    }
}
