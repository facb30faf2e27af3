using Fernwick;

namespace Game.Tests;

/// The console of developers, typed into as they do.
public sealed class CheatTests
{
    static readonly string[] endTheGame = ["forcedquit", "forcedanr", "forcederror"];

    static CheatData[] Commands => DataManager.I.GetDatas<CheatData>(DataManager.Key.CheatData);

    static void Type(Visitor visitor, string line)
    {
        if (Visitor.Popup != PopupID.Cheat) UIManager.I.OnBtnCheat();
        visitor.Until(static () => Visitor.Popup == PopupID.Cheat && !UIManager.IsDimmerEnabled());
        visitor.World.Input.Type(line);
        visitor.Wait(0.05f);
        visitor.World.Input.PressKey(Key.Return);
        visitor.Wait(0.3f);
    }

    static string ExampleOf(CheatData row) => string.Join(' ', [$"{row.ID}", .. row.paramExamples]);

    [Fact]
    public void Each_command_understands_its_own_example()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.StartLevel(100);
        var refused = new List<string>();
        foreach (var row in Commands.Where(static row => row.availablePageCategory.Length > 0 && row.ID is not ("win" or "lose"))) Try(row);
        Type(visitor, "win");
        visitor.Until(() => visitor.Level.State == InGameState.End);

        visitor.GoTo(100);
        visitor.LookAround();
        foreach (var row in Commands.Where(static row => row.availablePageCategory.Length == 0 && !endTheGame.Contains(row.ID.ToLowerInvariant()))) Try(row);
        Assert.True(refused.Count == 0, string.Join('\n', refused));

        void Try(CheatData row)
        {
            Type(visitor, ExampleOf(row));
            if (Visitor.Popup == PopupID.MsgBox && visitor.Find("sheet") is not null) refused.Add(ExampleOf(row));
            for (visitor.Wait(0.5f); Visitor.Popup != PopupID.None; visitor.Wait(0.5f)) visitor.Press(Key.Escape);
        }
    }

    /// Protocol and console can do nothing that the list doesn't show.
    [Fact]
    public void Each_command_is_listed()
    {
        using var world = new World(1);
        DataManager.Init();
        var listed = Commands.Select(static row => row.ID.ToLowerInvariant()).ToHashSet();
        var console = new UICheat();
        Assert.All(listed, command => Assert.True(console.Knows(command), command));
    }
}
