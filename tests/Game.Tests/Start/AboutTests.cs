using Fernwick;

namespace Game.Tests;

public sealed class AboutTests : IDisposable
{
    readonly string _folder = Directory.CreateTempSubdirectory("about").FullName;

    public void Dispose() => Patience.Delete(_folder);

    [Fact]
    public void Deleting_the_account_deletes_all_files_of_the_game_and_no_others()
    {
        string[] own = ["LogDataFiles/letters_2026.gz", "Screenshot/holiday.png", "SentLogDataFiles/old/letter.gz", "damaged-roof.db",
            "notes.txt.bak", "photos/Island_1.jpg", "thesis.txt"];
        string[] written = ["KR_CountryRankingData.txt.old", "LogDataFiles/levelplay_20261225101500_3.gz.tmp", "Screenshot/Island_12.jpg",
            "SentLogDataFiles/Log/levelplay_20261225101500_0123456789abcdef0123456789abcdef_3.gz", "WorldRankingData.txt",
            "SentLogDataFiles/reports/guest2_savedata_1.0.0_20261225_101500.zip", "damaged-20261225-101500-0000001.db-wal",
            "sent/Log/levelplay_20261224101500_0123456789abcdef0123456789abcdef_3.gz"];
        foreach (var file in (string[])[.. own, .. written])
        {
            Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(_folder, file))!);
            File.WriteAllText(Path.Combine(_folder, file), "x");
        }
        using (var visitor = new Visitor(_folder))
        {
            OpenAbout(visitor);
            visitor.Tap("delete");
            visitor.Tap("yes");
            visitor.Until(static () => Visitor.Popup == PopupID.DeleteAccountConfirm);
            visitor.Wait(0.5f);
            // The player sees which game goes.
            Assert.Contains(visitor.World.Root.FindAll<Text>(), static text => text.Value == "Level 8, island 1");
            var number = string.Concat(visitor.Find("question")!.Find<Text>()!.Value.Where(char.IsDigit));
            visitor.Tap("number");
            visitor.World.Input.Type(number[..2]);
            visitor.Wait(0.1f);
            visitor.Tap("delete");
            visitor.Wait(0.5f);
            Assert.Equal((PopupID.DeleteAccountConfirm, false), (Visitor.Popup, visitor.World.App.HasQuit));
            visitor.Tap("number");
            visitor.World.Input.Type(number[2..]);
            visitor.Wait(0.1f);
            visitor.Tap("delete");
            visitor.Until(() => visitor.World.App.HasQuit);
        }
        var left = Directory.GetFiles(_folder, "*", SearchOption.AllDirectories)
            .Select(file => Path.GetRelativePath(_folder, file).Replace('\\', '/'));
        Assert.Equal(own, left.Where(static file => !file.StartsWith("store.")).Order(StringComparer.Ordinal));
        Assert.False(Directory.Exists(Path.Combine(_folder, "SentLogDataFiles", "reports")));
        using var next = new Visitor(_folder);
        next.Until(static () => Visitor.Popup == PopupID.Welcome);
    }

    [Fact]
    public void A_deletion_that_was_interrupted_asks_again_at_the_next_start()
    {
        using (var visitor = new Visitor(_folder))
        {
            visitor.Enter();
            visitor.GoTo(8);
            PlatformData.Change(static data => data.isDeleting = true);
        }
        using (var visitor = new Visitor(_folder))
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

    /// <summary>If the constants name a web page, this page opens instead of the game's own text.</summary>
    [Fact]
    public void The_rules_can_be_read()
    {
        using var visitor = new Visitor();
        OpenAbout(visitor);
        visitor.Tap("terms");
        visitor.Until(static () => Visitor.Popup == PopupID.BigMsgBox);
        visitor.Find("contents")!.Require<Text>().Value = $"<link=https://a.example>{string.Join(' ', Enumerable.Repeat("here", 90))}</link>";
        visitor.Wait(0.5f);
        visitor.Tap("contents");
        Assert.Equal("https://a.example", visitor.World.App.OpenedAddress);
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
