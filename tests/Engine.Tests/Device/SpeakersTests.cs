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

    /// A device that writes all that it plays into the file, as fast as it can.
    Speakers Open()
    {
        SDL_SetHint(SDL_HINT_AUDIO_DRIVER, "disk"u8);
        SDL_SetHint(SDL_HINT_AUDIO_DISK_OUTPUT_FILE, file);
        SDL_SetHint(SDL_HINT_AUDIO_DISK_TIMESCALE, "0"u8);
        return new(world);
    }

    [Fact]
    public void What_a_world_plays_reaches_the_device_unchanged()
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
    public void Without_a_device_the_game_is_silent_and_all_else_the_same()
    {
        SDL_SetHint(SDL_HINT_AUDIO_DRIVER, "none such"u8);
        using var speakers = new Speakers(world);
        var sound = world.Sounds.Play(Effect);
        Assert.True(world.Sounds.IsPlaying(sound));
        world.App.Pause(true);
        world.App.Pause(false);
    }
}
