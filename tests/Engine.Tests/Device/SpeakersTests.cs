using System.Runtime.InteropServices;
using static SDL.SDL3;

namespace Engine.Tests;

[Collection("Device")]
public class SpeakersTests : IDisposable
{
    const string Effect = "sfx_common_click";

    readonly World _world = new(1);
    readonly string _file = Path.GetTempFileName();

    public void Dispose()
    {
        _world.Dispose();
        File.Delete(_file);
    }

    /// <summary>Opens a device that writes all that it plays into the file, as fast as it can.</summary>
    Speakers Open()
    {
        Connect();
        return new(_world);
    }

    void Connect()
    {
        SDL_SetHint(SDL_HINT_AUDIO_DRIVER, "disk"u8);
        SDL_SetHint(SDL_HINT_AUDIO_DISK_OUTPUT_FILE, _file);
        SDL_SetHint(SDL_HINT_AUDIO_DISK_TIMESCALE, "0"u8);
    }

    [Fact]
    public void Sounds_of_a_world_reach_the_device_unchanged()
    {
        var sound = Sound.Get(Effect);
        sound.Render(0);
        SpinWait.SpinUntil(() => sound.Hold(0) is not null);
        using (Open())
        {
            _world.Sounds.Play(Effect);
            var enough = new FileInfo(_file).Length + 10 * Synth.Rate * sizeof(float);
            Assert.True(SpinWait.SpinUntil(() => new FileInfo(_file).Length > enough, TimeSpan.FromMinutes(3)));
        }

        var written = MemoryMarshal.Cast<byte, float>(File.ReadAllBytes(_file));
        ReadOnlySpan<short> expected = sound.Hold(0)!.Samples;
        var start = written.IndexOfAnyExcept(0f) - expected.IndexOfAnyExcept((short)0);
        for (var i = 0; i < expected.Length; i++) Assert.Equal(expected[i] / (float)short.MaxValue, written[start + i], 0.0001);
    }

    [Fact]
    public void Without_a_device_the_game_is_silent_and_works_as_usual()
    {
        SDL_SetHint(SDL_HINT_AUDIO_DRIVER, "none such"u8);
        using var speakers = new Speakers(_world);
        var sound = _world.Sounds.Play(Effect);
        Assert.True(_world.Sounds.IsPlaying(sound));
        _world.App.Pause(true);
        _world.App.Pause(false);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_device_that_comes_later_is_found_and_plays_the_tune(bool isTold)
    {
        SDL_SetHint(SDL_HINT_AUDIO_DRIVER, "none such"u8);
        using var speakers = new Speakers(_world);
        _world.Sounds.Play("bgm_common");
        Connect();
        if (isTold) _world.App.AddSoundDevice();
        else
        {
            _world.App.Focus(false);
            _world.App.Focus(true);
        }
        Assert.True(SpinWait.SpinUntil(HasSound, TimeSpan.FromMinutes(1)));
    }

    [Fact]
    public void Sound_comes_back_with_the_focus_after_the_device_was_lost()
    {
        if (!OperatingSystem.IsLinux()) return;
        SDL_SetHint(SDL_HINT_AUDIO_DRIVER, "disk"u8);
        SDL_SetHint(SDL_HINT_AUDIO_DISK_OUTPUT_FILE, "/dev/full"u8);
        using var speakers = new Speakers(_world);
        _world.Sounds.Play("bgm_common");
        Assert.True(SpinWait.SpinUntil(IsLost, TimeSpan.FromMinutes(1)));
        Connect();
        _world.App.Focus(false);
        _world.App.Focus(true);
        Assert.True(SpinWait.SpinUntil(() =>
        {
            _world.Step(0.02f);
            return HasSound();
        }, TimeSpan.FromMinutes(1)));

        static bool IsLost()
        {
            SDL_PumpEvents();
            using var devices = SDL_GetAudioPlaybackDevices();
            return devices is not { Count: > 0 };
        }
    }

    bool HasSound()
    {
        using var written = new FileStream(_file, FileMode.Open, FileAccess.Read, FileShare.ReadWrite);
        var samples = new byte[Math.Min(written.Length, 1_000_000)];
        written.Seek(-samples.Length, SeekOrigin.End);
        written.ReadExactly(samples);
        return samples.AsSpan().ContainsAnyExcept((byte)0);
    }
}
