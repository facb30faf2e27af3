using static SDL.SDL3;

namespace Engine;

public sealed unsafe partial class Window
{
    const ulong Second = 1_000_000_000;

    ulong _lastFrame, _nextFrame, _period;
    DateTime _lastSeen;
    float _pacedFor;

    void ForgetTime() => _lastFrame = 0;

    /// <summary>Returns the seconds since the last frame. If the computer has slept meanwhile, pauses and resumes the game,
    /// which then notices the sleep.</summary>
    float Elapsed()
    {
        var now = DateTime.UtcNow;
        // Some graphics cards lose pictures while the computer sleeps. This also happens after a pause, where it does no harm.
        if (now - _lastSeen > _sleepGap) _renderer!.RenewCopies();
        if (_lastFrame > 0 && now - _lastSeen > _sleepGap)
        {
            _world.App.Pause(true);
            _world.App.Pause(false);
            ForgetTime();
        }
        _lastSeen = now;

        var ticks = SDL_GetTicksNS();
        var elapsed = _lastFrame == 0 ? _period : ticks - _lastFrame;
        _lastFrame = ticks;
        return (float)elapsed / Second;
    }

    /// <summary>Waits until the next frame is due. With vertical sync the screen has done that already.</summary>
    void Pace()
    {
        if (_pacedFor != _world.App.FrameRate) SetPace();
        var now = SDL_GetTicksNS();
        if (now + _period / 4 < _nextFrame) SDL_DelayPrecise(_nextFrame - now);
        _nextFrame = Math.Max(_nextFrame + _period, SDL_GetTicksNS());
    }

    /// <summary>Lets each frame last for a whole number of the screen's refreshes: a frame rate in between would stutter.</summary>
    void SetPace()
    {
        var mode = SDL_GetCurrentDisplayMode(SDL_GetDisplayForWindow(_window));
        var refreshRate = mode is null || mode->refresh_rate < 1 ? 60 : mode->refresh_rate;
        _pacedFor = _world.App.FrameRate;
        var refreshes = _pacedFor > refreshRate * 1.05f ? 0 : Math.Max(1, (int)(refreshRate / _pacedFor + 0.05f));
        _period = (ulong)(Second / (refreshes == 0 ? _pacedFor : refreshRate / refreshes));
        if (_context is not null) SDL_GL_SetSwapInterval(refreshes);
    }
}
