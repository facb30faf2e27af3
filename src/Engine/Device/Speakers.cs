using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Engine;

/// <summary>Plays a world's sounds as soon as the machine has a sound device. They are silent while the game is paused.</summary>
public sealed unsafe class Speakers : IDisposable
{
    /// <summary>Longest time in which a device that plays wants samples again.</summary>
    static readonly TimeSpan _patience = TimeSpan.FromSeconds(1);

    readonly World _world;
    readonly Mixer _mixer = new();
    readonly float[] _buffer = new float[2048];
    GCHandle _self;
    SDL_AudioStream* _stream;

    /// <summary>True once the system's sound could be started: from then on it reports new devices.</summary>
    bool _hasDriver;

    /// <summary>Set whenever the device wants samples.</summary>
    volatile bool _isWanted;

    public Speakers(World world)
    {
        _world = world;
        _self = GCHandle.Alloc(this);
        world.App.Paused += Pause;
        world.App.SoundDeviceAdded += Open;
        world.App.Focused += OpenOnFocus;
        Open();
        if (_stream is null) Log.Info("Sound", $"The game is silent until there is a sound device: {ReasonForSilence}");
    }

    /// <summary>Text for the log. On Linux without a sound system, SDL's own text only names the last of many libraries that it has tried.</summary>
    string ReasonForSilence => _hasDriver || !OperatingSystem.IsLinux() ? $"{SDL_GetError()}"
        : "No sound system answers. On Debian and Ubuntu, the package libpulse0 may be missing.";

    /// <summary>Tries again to open a sound device when the window gets the focus:
    /// without a driver, no event tells that the player has connected one.</summary>
    void OpenOnFocus(bool focused)
    {
        if (!focused) return;
        if (_stream is null) Open();
        else OpenAnewIfDead();
    }

    /// <summary>After a restart of the system's sound, the device is gone or never wants samples again.</summary>
    void OpenAnewIfDead()
    {
        using var devices = SDL_GetAudioPlaybackDevices();
        var hasDevice = devices is { Count: > 0 };
        _isWanted = false;
        _world.RunJob(() => hasDevice && SpinWait.SpinUntil(() => _isWanted, _patience), isAlive =>
        {
            if (isAlive || _stream is null || _mixer.IsPaused) return;
            Close();
            // Drop what was played meanwhile. `Open` starts the tune again.
            _mixer.StopAll(null);
            Open();
        });
    }

    void Open()
    {
        if (_stream is not null) return;
        _hasDriver = _hasDriver || SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        if (!_hasDriver) return;
        var format = new SDL_AudioSpec { format = SDL_AUDIO_F32, channels = 2, freq = Synth.Rate };
        _stream = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &format, &Fill, GCHandle.ToIntPtr(_self));
        if (_stream is null) return;
        _world.Sounds.Mixer = _mixer;
        _mixer.IsPaused = _world.App.IsPaused;
        if (!_mixer.IsPaused) SDL_ResumeAudioStreamDevice(_stream);
    }

    void Pause(bool paused)
    {
        if (_stream is null) return;
        _mixer.IsPaused = paused;
        if (!paused)
        {
            SDL_ResumeAudioStreamDevice(_stream);
            return;
        }
        SDL_Delay((uint)(2000 * Mixer.Fade));
        SDL_PauseAudioStreamDevice(_stream);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void Fill(nint self, SDL_AudioStream* stream, int wanted, int total)
    {
        var speakers = (Speakers)GCHandle.FromIntPtr(self).Target!;
        speakers._isWanted = true;
        for (var left = wanted / sizeof(float); left > 0; left -= speakers._buffer.Length)
        {
            var samples = speakers._buffer.AsSpan(0, Math.Min(left, speakers._buffer.Length));
            speakers._mixer.Mix(samples);
            fixed (float* start = samples) SDL_PutAudioStreamData(stream, (nint)start, samples.Length * sizeof(float));
        }
    }

    public void Dispose()
    {
        _world.Sounds.Mixer = null;
        _world.App.Paused -= Pause;
        _world.App.SoundDeviceAdded -= Open;
        _world.App.Focused -= OpenOnFocus;
        Pause(true);
        Close();
        _mixer.Dispose();
        _self.Free();
    }

    void Close()
    {
        if (_stream is not null) SDL_DestroyAudioStream(_stream);
        if (_hasDriver) SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        _stream = null;
        _hasDriver = false;
    }
}
