using static SDL.SDL3;

namespace Engine;

public sealed unsafe partial class Window
{
    const ulong Second = 1_000_000_000;

    ulong lastFrame, nextFrame, period;
    DateTime lastSeen;
    float pacedFor;

    void ForgetTime() => lastFrame = 0;

    /// Returns the seconds since the last frame. If the computer has slept meanwhile, the game is paused and resumed, so that it notices.
    float Elapsed()
    {
        var now = DateTime.UtcNow;
        if (lastFrame > 0 && now - lastSeen > sleepGap)
        {
            world.App.Pause(true);
            world.App.Pause(false);
            ForgetTime();
        }
        lastSeen = now;

        var ticks = SDL_GetTicksNS();
        var elapsed = lastFrame == 0 ? period : ticks - lastFrame;
        lastFrame = ticks;
        return (float)elapsed / Second;
    }

    /// Waits until the next frame is due. With vertical sync the screen has done that already.
    void Pace()
    {
        if (pacedFor != world.App.FrameRate) SetPace();
        var now = SDL_GetTicksNS();
        if (now + period / 4 < nextFrame) SDL_DelayPrecise(nextFrame - now);
        nextFrame = Math.Max(nextFrame + period, SDL_GetTicksNS());
    }

    /// Lets each frame last for a whole number of the screen's refreshes: a frame rate in between would stutter.
    void SetPace()
    {
        var mode = SDL_GetCurrentDisplayMode(SDL_GetDisplayForWindow(window));
        var refreshRate = mode is null || mode->refresh_rate < 1 ? 60 : mode->refresh_rate;
        pacedFor = world.App.FrameRate;
        var refreshes = pacedFor > refreshRate * 1.05f ? 0 : Math.Max(1, (int)(refreshRate / pacedFor + 0.05f));
        period = (ulong)(Second / (refreshes == 0 ? pacedFor : refreshRate / refreshes));
        if (context is not null) SDL_GL_SetSwapInterval(refreshes);
    }
}
