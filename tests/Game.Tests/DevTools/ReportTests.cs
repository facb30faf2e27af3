using Fernwick;

namespace Game.Tests;

public sealed class ReportTests : IDisposable
{
    readonly string _folder = Directory.CreateTempSubdirectory("report").FullName;

    public void Dispose() => Patience.Delete(_folder);

    /// <summary>Developers who get a report can play on from the player's state in it.</summary>
    [Fact]
    public void A_reported_player_can_be_played_on_another_computer()
    {
        string? id;
        using (var visitor = new Visitor(Path.Combine(_folder, "player")))
        {
            visitor.Enter();
            visitor.GoTo(12);
            visitor.LookAround();
            id = Visitor.Player.UserID;
            Reports.UploadSaveData();
            visitor.Wait(0.5f);
            visitor.World.Input.Type("The wheel stands still.");
            visitor.Tap("ok");
            visitor.Until(static () => Visitor.Popup == PopupID.MsgBox);
        }
        using var developer = new Visitor(Path.Combine(_folder, "developer"));
        developer.Enter();
        string? stored = null;
        var report = Assert.Single(Directory.GetFiles(_folder, "*.zip", SearchOption.AllDirectories));
        RecordImport.Load(report, user => stored = user);
        Assert.Equal(id, stored);
        NotesKeeper.I.MarkAsSelected(stored!);
        Global.I.RestartApplication();
        developer.Until(static () => Visitor.Page == PageID.NewLobby && Global.Player is not null);
        Assert.Equal((id, 12), (Visitor.Player.UserID, Visitor.Player.Level));
        Assert.Empty(developer.Errors);
    }

    [Theory]
    [InlineData(true, "Why?")]
    [InlineData(false, "closed")]
    public void A_developers_note_can_be_confirmed_or_closed(bool isWritten, string heard)
    {
        using var visitor = new Visitor();
        visitor.Enter();
        var calls = new List<string>();
        UIInputTextAreaDev.Show(calls.Add, () => calls.Add("closed"));
        visitor.Wait(0.5f);
        visitor.World.Input.Type("Why?");
        if (isWritten) visitor.Tap("ok");
        else PopupManager.I.Pop();
        visitor.Wait(0.5f);
        Assert.Equal([heard], calls);
    }

    [Fact]
    public void Developers_can_add_a_player_who_begins_at_any_level()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(12);
        visitor.LookAround();
        PopupManager.I.Push(PopupID.LobbyDev);
        visitor.Tap("add");
        visitor.Until(static () => Visitor.Popup == PopupID.AddID);
        visitor.World.Input.Type("Guest");
        visitor.Tap("create");
        Assert.Equal(PopupID.AddID, Visitor.Popup);
        visitor.Tap("id");
        visitor.World.Input.Type("42");
        visitor.Tap("level");
        visitor.World.Input.Type("40");
        visitor.Tap("create");
        visitor.Until(static () => Global.Player is { UserID: "Guest42" } && Visitor.Page == PageID.NewLobby);
        Assert.Equal(40, Visitor.Player.Level);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void A_long_press_logs_what_holds_back_the_game()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        using var hold = TopDimmer.I.Hold("Forgotten");
        visitor.World.Input.PressPointer(new(5, 5));
        visitor.Wait(29);
        visitor.World.Input.ReleasePointer(new(5, 5));
        visitor.Wait(0.1f);
        Assert.Empty(visitor.Errors);
        visitor.World.Input.PressPointer(new(5, 5));
        visitor.Wait(31);
        visitor.World.Input.ReleasePointer(new(5, 5));
        visitor.Wait(0.1f);
        Assert.Contains(visitor.Errors, static error => error.Contains("Forgotten"));
    }
}
