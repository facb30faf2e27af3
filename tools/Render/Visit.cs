using Fernwick;

namespace Render;

/// <summary>Draws the game for a player at this level: the fair, or the screens that open after the given steps,
/// such as names of nodes to tap.</summary>
sealed class Visit(int level)
{
    const string Lessons = "lessons";

    readonly MovedClock _clock = new(DateTime.UtcNow);
    bool _isQuick;

    public byte[] Draw(Vector2 size, string[] steps)
    {
        using var store = new KeyValueStore("");
        var visit = new HeadlessVisit(store, _clock) { HasLessons = steps.Contains(Lessons) };
        visit.World.Screen.Size = size;
        visit.Enter();
        visit.GoTo(level, [.. steps.Where(IsContent).Select(Enum.Parse<ContentsOpenType>)]);
        Wait(visit, 3);
        foreach (var step in steps)
            if (step == "again") visit = ComeAgain(visit, store);
            else Do(visit, step);
        using (visit) return Photograph(visit);
    }

    /// <summary>Closes the game and opens it again.</summary>
    HeadlessVisit ComeAgain(HeadlessVisit last, KeyValueStore store)
    {
        var (size, hasLessons) = (last.World.Screen.Size, last.HasLessons);
        last.Dispose();
        var visit = new HeadlessVisit(store, _clock) { HasLessons = hasLessons };
        visit.World.Screen.Size = size;
        visit.Enter();
        return visit;
    }

    static byte[] Photograph(HeadlessVisit visit)
    {
        using var picture = new Strip(visit.World.Screen.Size, 1);
        picture.Add(visit.World);
        return picture.ToPng();
    }

    static Vector2? SizeIn(string step) => WindowPlace.ParseSize(step) is { } place ? new(place.Width, place.Height) : null;

    static bool IsContent(string step) => Enum.IsDefined(typeof(ContentsOpenType), step);

    void Do(HeadlessVisit visit, string step)
    {
        if (step.EndsWith(".png")) File.WriteAllBytes(step, Photograph(visit));
        else if (IsContent(step) || step == Lessons) return;
        else if (SizeIn(step) is { } size)
        {
            visit.World.Screen.Size = size;
            Wait(visit, 0.1f);
        }
        else if (step.StartsWith('='))
        {
            visit.World.Input.Type(step[1..]);
            Wait(visit, 0.1f);
        }
        else if (step.StartsWith('@'))
            ProtocolManager.I.Ask<AResponseParam>(ProtocolID.NickName, new Protocol_NickName.RequestParam { nickName = step[1..] });
        else if (step is "esc" or "return" or "f12")
        {
            if (step == "f12") UIManager.I.OnBtnCheat();
            else visit.World.Input.PressKey(step == "esc" ? Key.Escape : Key.Return);
            Wait(visit, 1);
        }
        else if (step.Split(',') is [var column, var row] && int.TryParse(column, out var x) && int.TryParse(row, out var y))
            visit.Tap(PlaceOf(visit, new(x, y)));
        else if (step == "quiet") visit.LookAround();
        else if (step == "quick") _isQuick = true;
        else if (step == "spent")
        {
            visit.Level.GoalManager.SetMoveCount(0);
            Wait(visit, 4);
        }
        else if (step is "won" or "lost")
        {
            if (step == "won") visit.Level.Result(ResultID.Clear, InGameFailType.None);
            else visit.Level.Result(ResultID.Fail, InGameFailType.NormalFail);
            Wait(visit, 1);
        }
        else if (step.StartsWith("win"))
        {
            for (var count = int.Parse(step[3..]); count > 0; count--) visit.SkipLevel();
            visit.ComeIn();
            Wait(visit, 3);
        }
        else if (step.StartsWith('+')) _clock.Now += TimeSpan.FromHours(int.Parse(step));
        else if (float.TryParse(step, System.Globalization.CultureInfo.InvariantCulture, out var seconds)) Wait(visit, seconds);
        else if (visit.Find(step) is { } node)
        {
            visit.Tap(node);
            if (!_isQuick) Wait(visit, 1.5f);
        }
        else if (Enum.TryParse<PopupID>(step, out var popup))
        {
            PopupManager.I.Push(popup);
            Wait(visit, 1);
        }
        else Console.Error.WriteLine($"Nothing named '{step}' is seen on {HeadlessVisit.Page}.");
    }

    static Vector2 PlaceOf(HeadlessVisit visit, Coord coord) => Global.MergePlay.IsMergeMode?.Invoke() is true
        ? MergeManager.I.CameraManager.Camera_Merge.ToScreen(MergeManager.I.Board.GetCell(coord)!.Node.WorldPosition)
        : visit.Level.CameraManager.Camera_Board.ToScreen(visit.Level.Board.GetWorldPos(coord));

    /// <summary>Waits for some seconds, and then up to `Patience` more for an answer of the cloud. This time is limited, because the store shows the
    /// same dimmer while it waits for the player.</summary>
    static void Wait(HeadlessVisit visit, float seconds)
    {
        const float Patience = 5;
        visit.Wait(seconds);
        for (var waited = 0f; waited < Patience && ProgressDimmer.I?.IsEnabled() is true; waited += 0.1f) visit.Wait(0.1f);
    }
}
