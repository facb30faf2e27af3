namespace Fernwick;

/// Keys of developers: F12 opens the console, F shuffles the board, and the brackets change how fast time goes.
public sealed class GlobalKeyManager : Component
{
    const float TIMESCALE_CONTROLTERM = 0.5f, TIMESCALE_MAX = 2;

    protected override void OnUpdate()
    {
        foreach (var press in World.Input.Keys)
        {
            if (press.Key == Key.F12) UIManager.I.OnBtnCheat();
            else if (InputField.Focused(World) is not null) continue;
            else if (press.Key == Key.F && InGameManager.I is { State: InGameState.Play } level) level.Logic.Shuffle();
            else if (press.Key == Key.LeftBracket) SetTimeScale(World.Clock.Scale - TIMESCALE_CONTROLTERM);
            else if (press.Key == Key.RightBracket) SetTimeScale(World.Clock.Scale + TIMESCALE_CONTROLTERM);
            else if (press.Key == Key.Backslash) SetTimeScale(World.Clock.Scale > 0 ? 0 : 1);
        }
    }

    void SetTimeScale(float scale)
    {
        World.Clock.Scale = Math.Clamp(scale, 0, TIMESCALE_MAX);
        Log.Info("Cheat", $"TimeScale : {World.Clock.Scale}");
    }
}
