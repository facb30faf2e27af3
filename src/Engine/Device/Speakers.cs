using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Engine;

/// Plays a world's sounds as soon as the machine has a sound device. They are silent while the game is paused.
public sealed unsafe class Speakers : IDisposable
{
    readonly World world;
    readonly Mixer mixer = new();
    readonly float[] buffer = new float[2048];
    GCHandle self;
    SDL_AudioStream* stream;

    /// True once the system's sound could be started: from then on it reports new devices.
    bool hasDriver;

    public Speakers(World world)
    {
        this.world = world;
        self = GCHandle.Alloc(this);
        world.App.Paused += Pause;
        world.App.SoundDeviceAdded += Open;
        world.App.Focused += OpenOnFocus;
        Open();
        if (stream is null) Log.Info("Sound", $"The game is silent until there is a sound device: {SDL_GetError()}");
    }

    /// Tries again when the player comes back to the game: they may have connected a device, and without a driver nothing reports it.
    void OpenOnFocus(bool focused)
    {
        if (focused) Open();
    }

    void Open()
    {
        if (stream is not null) return;
        hasDriver = hasDriver || SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        if (!hasDriver) return;
        var format = new SDL_AudioSpec { format = SDL_AUDIO_F32, channels = 2, freq = Synth.Rate };
        stream = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &format, &Fill, GCHandle.ToIntPtr(self));
        if (stream is null) return;
        world.Sounds.Mixer = mixer;
        mixer.IsPaused = world.App.IsPaused;
        if (!mixer.IsPaused) SDL_ResumeAudioStreamDevice(stream);
    }

    void Pause(bool paused)
    {
        if (stream is null) return;
        mixer.IsPaused = paused;
        if (!paused)
        {
            SDL_ResumeAudioStreamDevice(stream);
            return;
        }
        SDL_Delay((uint)(2000 * Mixer.Fade));
        SDL_PauseAudioStreamDevice(stream);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void Fill(nint self, SDL_AudioStream* stream, int wanted, int total)
    {
        var speakers = (Speakers)GCHandle.FromIntPtr(self).Target!;
        for (var left = wanted / sizeof(float); left > 0; left -= speakers.buffer.Length)
        {
            var samples = speakers.buffer.AsSpan(0, Math.Min(left, speakers.buffer.Length));
            speakers.mixer.Mix(samples);
            fixed (float* start = samples) SDL_PutAudioStreamData(stream, (nint)start, samples.Length * sizeof(float));
        }
    }

    public void Dispose()
    {
        world.Sounds.Mixer = null;
        world.App.Paused -= Pause;
        world.App.SoundDeviceAdded -= Open;
        world.App.Focused -= OpenOnFocus;
        if (stream is not null)
        {
            Pause(true);
            SDL_DestroyAudioStream(stream);
        }
        mixer.Dispose();
        if (hasDriver) SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        self.Free();
    }
}
