namespace Fernwick;

/// <summary>Keys for developers. F12 shows the developers' tools and opens the console. After that, F shuffles the board, the brackets change the
/// speed of the game, and the backslash stops the game.</summary>
public sealed class GlobalKeyManager : Component
{
    const float TimeScaleControlTerm = 0.5f, TimeScaleMax = 2;

    protected override void OnUpdate()
    {
        if (DevSettings.I is not { } settings) return;
        var keys = World.Input.Keys;
        for (var i = 0; i < keys.Count; i++) Press(keys[i].Key, settings);
    }

    void Press(Key key, DevSettings settings)
    {
        if (key == Key.F12) OpenConsole(settings);
        else if (!settings.ShowsTools || InputField.Focused(World) is not null) return;
        else if (key == Key.F && InGameManager.I is { State: InGameState.Play } level) level.Logic.Shuffle();
        else if (key == Key.LeftBracket) SetTimeScale(World.Clock.Scale - TimeScaleControlTerm);
        else if (key == Key.RightBracket) SetTimeScale(World.Clock.Scale + TimeScaleControlTerm);
        else if (key == Key.Backslash) SetTimeScale(World.Clock.Scale > 0 ? 0 : 1);
    }

    void OpenConsole(DevSettings settings)
    {
        settings.ShowsTools = true;
        foreach (var tool in World.Root.FindAll<DevObject>()) tool.Node.Active = true;
        UIManager.I.OnBtnCheat();
    }

    void SetTimeScale(float scale)
    {
        World.Clock.Scale = Math.Clamp(scale, 0, TimeScaleMax);
        Log.Info("Cheat", $"TimeScale : {World.Clock.Scale}");
    }
}
