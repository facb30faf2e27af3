using System.Globalization;
using System.Text.RegularExpressions;
using Fernwick;

namespace Render;

/// The whole game as a player finds it who has come to a level: the fair, and what opens after touches on things named there.
sealed class Visit(int level)
{
    const float Frame = 1 / 60f;

    public byte[] Draw(Vector2 size, string[] steps)
    {
        if (steps is [.., var last] && Film.Match(last) is { Success: true } film) return Draw(size / 2, steps[..^1], int.Parse(film.Groups[1].Value), float.Parse(film.Groups[2].Value, CultureInfo.InvariantCulture));
        return Draw(size, steps, 1, 0);
    }

    /// So many pictures, with so many seconds between them.
    static Regex Film => new(@"^(\d+)x([\d.]+)$");

    byte[] Draw(Vector2 size, string[] steps, int pictures, float seconds)
    {
        using var world = new World(1);
        using var store = new KeyValueStore("");
        world.Screen.Size = size;
        var clock = new Clock();
        world.Set(store);
        world.Set<TimeProvider>(clock);
        GameApp.Start(world);
        while (Page != PageID.InGame || world.Get<InGameManager>().State != InGameState.Play) Enter(world);
        ProtocolManager.I.Request(ProtocolID.ChangeLevel, new Protocol_ChangeLevel.RequestParam { levelID = level }, static _ => MainAssetCommon.CallProtocol_GetServerUserData(false, static _ => { }));
        Wait(world, 0.3f);
        world.Get<InGameManager>().ExitInGame();
        while (Page != PageID.NewLobby) world.Step(Frame);
        Wait(world, 3);
        for (var i = 0; i < steps.Length; i++)
        {
            var step = steps[i];
            if (step.StartsWith('='))
            {
                world.Input.Type(step[1..]);
                world.Step(Frame);
            }
            else if (step.StartsWith('@')) ProtocolManager.I.Ask<AResponseParam>(ProtocolID.NickName, new Protocol_NickName.RequestParam { nickName = step[1..] });
            else if (step == "esc")
            {
                world.Input.PressKey(Key.Escape);
                Wait(world, 1);
            }
            else if (step.StartsWith("win")) Win(world, int.Parse(step[3..]));
            else if (step.StartsWith('+')) clock.Ahead += TimeSpan.FromHours(int.Parse(step));
            else if (float.TryParse(step, CultureInfo.InvariantCulture, out var pause)) Wait(world, pause);
            else if (Find(world.Root, step) is { } node)
            {
                Tap(world, node.Rect!.WorldBox.Center);
                if (pictures == 1 || i < steps.Length - 1) Wait(world, 1.5f);
            }
            else Console.Error.WriteLine($"Nothing named '{step}' is seen on {Page}.");
        }
        using var strip = new Strip(size, pictures);
        strip.Add(world);
        for (var picture = 1; picture < pictures; picture++)
        {
            Wait(world, seconds);
            strip.Add(world);
        }
        return strip.ToPng();
    }

    /// So many levels, without playing them, and back to the fair.
    static void Win(World world, int count)
    {
        for (; count > 0; count--)
        {
            var player = Global.ServerUserInfo!;
            ProtocolManager.I.Ask<AResponseParam>(ProtocolID.EndInGame, new Protocol_EndInGame.RequestParam
            {
                levelCategoryID = 1, releaseLevelGroupID = player.LevelGroupID, releaseLevel = player.Level, fileLevelGroupID = 1, fileLevel = player.Level, success = true, applyContents = true,
            });
            Wait(world, 0.1f);
        }
        PageManager.I.Replace(PageID.NewLobby, false);
        Wait(world, 3);
    }

    sealed class Clock : TimeProvider
    {
        public TimeSpan Ahead;
        public override DateTimeOffset GetUtcNow() => base.GetUtcNow() + Ahead;
    }

    static PageID Page => PageManager.I?.GetCurrPageData()?.PageID ?? PageID.None;

    /// Answers what a new player is asked.
    static void Enter(World world)
    {
        world.Step(Frame);
        Thread.Sleep(1);
        if (Page == PageID.Intro && PopupManager.I.Contains(PopupID.GeneralForceOneButton)) throw new InvalidOperationException("The game can't begin.");
        foreach (var name in new[] { "more", "accept" })
        {
            if (Page != PageID.Intro || UIManager.IsDimmerEnabled() || Find(world.Root, name) is not { } button) continue;
            Wait(world, 0.5f);
            Global.ChangeUserInfo(static user => user.isOnTutorial = false);
            Tap(world, button.Rect!.WorldBox.Center);
        }
    }

    static void Wait(World world, float seconds)
    {
        for (var time = 0f; time < seconds; time += Frame)
        {
            world.Step(Frame);
            // The cloud takes its own time.
            while (ProgressDimmer.I?.IsEnabled() is true)
            {
                world.Step(Frame);
                Thread.Sleep(1);
            }
        }
    }

    static void Tap(World world, Vector2 point)
    {
        world.Input.PressPointer(point);
        world.Step(Frame);
        world.Input.ReleasePointer(point);
        world.Step(Frame);
    }

    /// The uppermost one that can be seen.
    static Node? Find(Node node, string name)
    {
        if (!node.IsActive) return null;
        if (node.Name == name && node.Rect is not null) return node;
        for (var i = node.Children.Length - 1; i >= 0; i--) if (Find(node.Children[i], name) is { } found) return found;
        return null;
    }
}
