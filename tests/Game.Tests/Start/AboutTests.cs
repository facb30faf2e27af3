using Fernwick;

namespace Game.Tests;

public sealed class AboutTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("about").FullName;

    public void Dispose() => Directory.Delete(folder, true);

    [Fact]
    public void Who_deletes_the_account_leaves_nothing_behind()
    {
        var other = Path.Combine(folder, "my photos");
        Directory.CreateDirectory(other);
        Directory.CreateDirectory(Path.Combine(folder, "sent"));
        using (var visitor = new Visitor(folder))
        {
            OpenAbout(visitor);
            visitor.Tap("delete");
            visitor.Tap("yes");
            visitor.Until(static () => Visitor.Popup == PopupID.DeleteAccountConfirm);
            visitor.Wait(0.5f);
            var number = string.Concat(visitor.Find("question")!.Find<Text>()!.Value.Where(char.IsDigit));
            visitor.Tap("number");
            visitor.World.Input.Type(number);
            visitor.Wait(0.1f);
            visitor.Tap("delete");
            visitor.Until(() => visitor.World.App.HasQuit);
        }
        Assert.Equal([other], Directory.GetDirectories(folder));
        using var next = new Visitor(folder);
        next.Until(static () => Visitor.Popup == PopupID.Welcome);
    }

    [Fact]
    public void Who_was_torn_away_while_everything_was_deleted_is_asked_again()
    {
        using (var visitor = new Visitor(folder))
        {
            visitor.Enter();
            visitor.GoTo(8);
            PlatformData.Change(static data => data.isDeleting = true);
        }
        using (var visitor = new Visitor(folder))
        {
            visitor.Enter();
            visitor.Until(static () => Visitor.Popup == PopupID.DeleteAccountConfirm);
            visitor.Press(Key.Escape);
            visitor.LookAround();
            visitor.ComeIn();
            visitor.LookAround(PopupID.DeleteAccountConfirm);
            Assert.Equal((PopupID.None, 8), (Visitor.Popup, Visitor.Player.Level));
            Assert.Empty(visitor.Errors);
        }
    }

    /// A page of the web takes the place of the game's own text.
    [Fact]
    public void The_rules_can_be_read()
    {
        using var visitor = new Visitor();
        OpenAbout(visitor);
        visitor.Tap("terms");
        visitor.Until(static () => Visitor.Popup == PopupID.BigMsgBox);
        visitor.Press(Key.Escape);
        ConstDataManager.I = new(new() { privacyAddress = "https://fernwickfair.example/privacy" });
        visitor.Tap("privacy");
        visitor.Wait(0.5f);
        Assert.Equal("https://fernwickfair.example/privacy", visitor.World.App.OpenedAddress);
        Assert.Equal(PopupID.AboutTheGame, Visitor.Popup);
    }

    static void OpenAbout(Visitor visitor)
    {
        visitor.Enter();
        visitor.GoTo(8);
        visitor.LookAround();
        visitor.Tap("option");
        visitor.Tap("about");
        visitor.Until(static () => Visitor.Popup == PopupID.AboutTheGame);
    }
}
