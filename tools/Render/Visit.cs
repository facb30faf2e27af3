using Fernwick;

namespace Render;

/// The whole game as a player finds it who has come to a level: the fair, and what opens after touches on things named there.
sealed class Visit(int level)
{
    const float Frame = 1 / 60f;

    public byte[] Draw(Vector2 size, IEnumerable<string> steps)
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
        foreach (var step in steps)
        {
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
            else if (float.TryParse(step, System.Globalization.CultureInfo.InvariantCulture, out var seconds)) Wait(world, seconds);
            else if (Find(world.Root, step) is { } node)
            {
                Tap(world, node.Rect!.WorldBox.Center);
                Wait(world, 1.5f);
            }
            else Console.Error.WriteLine($"Nothing named '{step}' is seen on {Page}.");
        }
        using var picture = new Strip(size, 1);
        picture.Add(world);
        return picture.ToPng();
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
