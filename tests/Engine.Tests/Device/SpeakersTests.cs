using System.Runtime.InteropServices;
using static SDL.SDL3;

namespace Engine.Tests;

[Collection("Device")]
public class SpeakersTests : IDisposable
{
    const string Effect = "sfx_common_click";

    readonly World world = new(1);
    readonly string file = Path.GetTempFileName();

    public void Dispose()
    {
        world.Dispose();
        File.Delete(file);
    }

    /// Opens a device that writes all that it plays into the file, as fast as it can.
    Speakers Open()
    {
        Connect();
        return new(world);
    }

    void Connect()
    {
        SDL_SetHint(SDL_HINT_AUDIO_DRIVER, "disk"u8);
        SDL_SetHint(SDL_HINT_AUDIO_DISK_OUTPUT_FILE, file);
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
            world.Sounds.Play(Effect);
            var enough = new FileInfo(file).Length + 10 * Synth.Rate * sizeof(float);
            Assert.True(SpinWait.SpinUntil(() => new FileInfo(file).Length > enough, TimeSpan.FromMinutes(3)));
        }

        var written = MemoryMarshal.Cast<byte, float>(File.ReadAllBytes(file));
        ReadOnlySpan<short> expected = sound.Hold(0)!.Samples;
        var start = written.IndexOfAnyExcept(0f) - expected.IndexOfAnyExcept((short)0);
        for (var i = 0; i < expected.Length; i++) Assert.Equal(expected[i] / (float)short.MaxValue, written[start + i], 0.0001);
    }

    [Fact]
    public void Without_a_device_the_game_is_silent_and_works_as_usual()
    {
        SDL_SetHint(SDL_HINT_AUDIO_DRIVER, "none such"u8);
        using var speakers = new Speakers(world);
        var sound = world.Sounds.Play(Effect);
        Assert.True(world.Sounds.IsPlaying(sound));
        world.App.Pause(true);
        world.App.Pause(false);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_device_that_comes_later_is_found_and_plays_the_tune(bool isTold)
    {
        SDL_SetHint(SDL_HINT_AUDIO_DRIVER, "none such"u8);
        using var speakers = new Speakers(world);
        world.Sounds.Play("bgm_common");
        Connect();
        if (isTold) world.App.AddSoundDevice();
        else
        {
            world.App.Focus(false);
            world.App.Focus(true);
        }
        Assert.True(SpinWait.SpinUntil(HasSound, TimeSpan.FromMinutes(1)));
    }

    bool HasSound()
    {
        using var written = new FileStream(file, FileMode.Open, FileAccess.Read, FileShare.ReadWrite);
        var samples = new byte[Math.Min(written.Length, 1_000_000)];
        written.Seek(-samples.Length, SeekOrigin.End);
        written.ReadExactly(samples);
        return samples.AsSpan().ContainsAnyExcept((byte)0);
    }
}
