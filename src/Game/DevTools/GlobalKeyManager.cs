namespace Fernwick;

/// Keys of developers: F12 opens the console, F shuffles the board, and the brackets change how fast time goes.
public sealed class GlobalKeyManager : Component
{
    const float TIMESCALE_CONTROLTERM = 0.5f, TIMESCALE_MAX = 2;

    protected override void OnUpdate()
    {
        var keys = World.Input.Keys;
        for (var i = 0; i < keys.Count; i++) Press(keys[i].Key);
    }

    void Press(Key key)
    {
        if (key == Key.F12) UIManager.I.OnBtnCheat();
        else if (InputField.Focused(World) is not null) return;
        else if (key == Key.F && InGameManager.I is { State: InGameState.Play } level) level.Logic.Shuffle();
        else if (key == Key.LeftBracket) SetTimeScale(World.Clock.Scale - TIMESCALE_CONTROLTERM);
        else if (key == Key.RightBracket) SetTimeScale(World.Clock.Scale + TIMESCALE_CONTROLTERM);
        else if (key == Key.Backslash) SetTimeScale(World.Clock.Scale > 0 ? 0 : 1);
    }

    void SetTimeScale(float scale)
    {
        World.Clock.Scale = Math.Clamp(scale, 0, TIMESCALE_MAX);
        Log.Info("Cheat", $"TimeScale : {World.Clock.Scale}");
    }
}
