using Fernwick;

namespace Game.Tests;

/// <summary>Tests the console of developers.</summary>
public sealed class CheatTests
{
    /// <summary>Commands after which no other one can be tried: they end the level or the game, restart it, or let it play by itself.</summary>
    static readonly string[] _farewells =
    [
        "showAutoPopup", "autoUIComponent", "win", "lose", "changeLevel", "changeEpisode", "leaveIsland", "changeLanguage", "changeResTheme",
        "setTutorialOn", "forcedQuit", "forcedANR", "forcedError",
    ];

    static IEnumerable<CheatData> Commands(bool isInLevel) =>
        DataManager.I.GetDatas<CheatData>()
            .Where(row => row.availablePageCategory.Length > 0 == isInLevel && !_farewells.Contains(row.ID));

    static void Type(Visitor visitor, string line)
    {
        visitor.Until(static () => !UIManager.IsDimmerEnabled());
        UIManager.I.OnBtnCheat();
        visitor.World.Input.Type(line);
        visitor.Wait(0.02f);
        visitor.World.Input.PressKey(Key.Return);
        visitor.Wait(0.1f);
    }

    /// <summary>Types the example of a command. Returns why it was refused, or an empty text.</summary>
    static string Try(Visitor visitor, CheatData row)
    {
        var line = string.Join(' ', [row.ID, .. row.paramExamples]);
        Type(visitor, line);
        var isRefused = Visitor.Popup == PopupID.MsgBox;
        var reason = (PopupManager.I.GetCurrPopupData()?.Param as UIMsgBox.Param)?.Contents;
        ComeToRest(visitor);
        return isRefused ? $"{line}: {reason}" : "";
    }

    /// <summary>Waits until the fair has shown everything. In another season the game starts again.</summary>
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

    /// <summary>Open options stop the time of the level.</summary>
    [Fact]
    public void A_level_can_be_won_by_a_command_while_its_options_are_open()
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

    /// <summary>The old level doesn't count as interrupted, and its options no longer stop the time.</summary>
    [Fact]
    public void Another_level_can_begin_by_a_command_while_the_options_are_open()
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

    /// <summary>The popup below the console is, for example, the greeting of a season,
    /// which ends by itself while the fair holds back input.</summary>
    [Fact]
    public void The_console_can_still_be_closed_when_the_popup_below_it_has_ended()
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
