namespace Engine.Tests;

public class SoundTests : IDisposable
{
    const string Tune = "bgm_merge", OtherTune = "bgm_common", Gallop = "sfx_ponyRace_ponyRun", Climbing = "sfx_winningStreak_up",
        Jingle = "sfx_continue_enter_jingle", OtherJingle = "sfx_continue_ok_jingle", Long = "sfx_mergeMode_element_landmarkComplete";

    readonly World _world = new(1);
    readonly Mixer _mixer = new();

    public SoundTests() => _world.Sounds.Mixer = _mixer;
    public void Dispose() => _world.Dispose();

    /// <summary>Lets time pass, and returns the samples that were played.</summary>
    float[] Hear(double seconds)
    {
        _world.Step((float)seconds);
        return Hear(_mixer, seconds);
    }

    /// <summary>Mixes faster than a sound device, and so has to wait for the tunes.</summary>
    static float[] Hear(Mixer mixer, double seconds)
    {
        const int Block = 2048;
        var heard = new float[(int)(seconds * Synth.Rate) * 2];
        for (var at = 0; at < heard.Length; at += Block)
        {
            Assert.True(SpinWait.SpinUntil(() => !mixer.IsTuneLate, TimeSpan.FromMinutes(3)));
            mixer.Mix(heard.AsSpan(at, Math.Min(Block, heard.Length - at)));
        }
        return heard;
    }

    /// <summary>Returns the samples of a tune that plays alone.</summary>
    float[] Alone(string tune, double seconds)
    {
        var alone = new Mixer();
        new Sounds(_world.Clock) { Mixer = alone }.Play(tune);
        return Hear(alone, seconds);
    }

    static Sound Rendered(string name)
    {
        var sound = Sound.Get(name);
        for (var step = 0; step < sound.Steps; step++)
        {
            sound.Render(step);
            while (sound.Hold(step) is null) Thread.Yield();
        }
        return sound;
    }

    static float[] Samples(string name, int step = 0)
    {
        var packed = Rendered(name).Hold(step)!.Samples;
        var samples = new float[packed.Length];
        for (var i = 0; i < samples.Length; i++) samples[i] = packed[i] / (float)short.MaxValue;
        return samples;
    }

    static double Loudness(ReadOnlySpan<float> samples)
    {
        var sum = 0.0;
        foreach (var sample in samples) sum += sample * sample;
        return Math.Sqrt(sum / samples.Length);
    }

    static double Difference(ReadOnlySpan<float> a, ReadOnlySpan<float> b)
    {
        var most = 0f;
        for (var i = 0; i < a.Length; i++) most = Math.Max(most, Math.Abs(a[i] - b[i]));
        return most;
    }

    [Fact]
    public void A_loop_goes_on_without_a_gap()
    {
        // Samples of a round: four beats at 138 a minute, in two channels. In the first round, no notes of an earlier one ring on.
        var round = (int)Math.Round(Synth.Rate * 4 * 60 / 138.0) * 2;
        _world.Sounds.Play(Gallop);
        var heard = Hear(5.0 * round / 2 / Synth.Rate);
        Assert.NotEqual(0, Loudness(heard));
        for (var at = round; at + 2 * round <= heard.Length; at += round)
            Assert.Equal(0, Difference(heard.AsSpan(at, round), heard.AsSpan(at + round, round)), 0.001);
    }

    [Fact]
    public void Music_asked_for_again_neither_doubles_nor_starts_anew()
    {
        var samples = Alone(Tune, 2);
        var started = new List<string>();
        _world.Sounds.Started += started.Add;
        var first = _world.Sounds.Play(Tune);
        Hear(1);
        Assert.Equal(first, _world.Sounds.Play(Tune));
        Assert.Equal(0, Difference(Hear(1), samples.AsSpan(2 * Synth.Rate)), 0.001);
        Assert.Equal([Tune], started);
    }

    [Fact]
    public void The_next_tune_takes_over_softly()
    {
        var (before, after) = (Alone(Tune, 2), Alone(OtherTune, 2));
        _world.Sounds.Play(Tune);
        Hear(1);
        _world.Sounds.Play(OtherTune);
        Assert.False(_world.Sounds.IsPlaying(Tune));
        Assert.Equal(0, Difference(Hear(0.01), before.AsSpan(2 * Synth.Rate)), 0.02);
        Hear(0.99);
        Assert.Equal(0, Difference(Hear(1), after.AsSpan(2 * Synth.Rate)), 0.001);
    }

    [Fact]
    public void A_tune_goes_on_at_the_start_of_the_phrase_in_which_it_stopped()
    {
        // Seconds that the tune plays at first: until the third bar of its third phrase.
        const double Heard = 21.5;
        // Compare from 6 seconds later on, when no earlier notes ring on.
        var from = new SoundSheet(File.ReadAllText(Content.FileOf($"Sounds/BGM/{Tune}.txt")),
            new SoundSheet(File.ReadAllText(Content.FileOf("Sounds/voices.txt")), []).Voices).StartOfPhrase(Heard) + 6;
        Assert.Equal(8 * 2 * 60 / 58.0, from - 6, 0.001);
        var expected = Alone(Tune, from + 1).AsSpan((int)(from * Synth.Rate) * 2, Synth.Rate * 2).ToArray();
        _world.Sounds.Play(Tune);
        Hear(Heard);
        _world.Sounds.Play(OtherTune);
        Hear(1);
        _world.Sounds.Play(Tune);
        Hear(6);
        Assert.InRange(Difference(Hear(1), expected), 0, 0.02);
    }

    [Fact]
    public void A_jingle_is_heard_however_slowly_it_is_rendered()
    {
        Sound.Get(Jingle).Render(0);
        Sound.Tidy(0, Environment.TickCount64 + 10_000);
        _world.Sounds.Play(Jingle);
        // Play half a second before the jingle is rendered.
        Hear(0.5);
        Rendered(Jingle);
        Assert.NotEqual(0, Loudness(Hear(0.5)));
    }

    [Fact]
    public void A_jingle_takes_over_from_the_one_that_plays()
    {
        Rendered(Jingle);
        var other = Samples(OtherJingle);
        _world.Sounds.Play(Jingle);
        Hear(1);
        _world.Sounds.Play(OtherJingle);
        Assert.False(_world.Sounds.IsPlaying(Jingle));
        Hear(0.05);
        Assert.Equal(0, Difference(Hear(1), other.AsSpan((int)(0.05 * Synth.Rate) * 2)), 0.001);
    }

    [Fact]
    public void Music_is_heard_however_many_effects_play()
    {
        Rendered(Long);
        for (var i = 0; i < 80; i++)
        {
            _world.Step(0.03f);
            _world.Sounds.Play(Long);
        }
        _world.Sounds.Play(Tune);
        Hear(6);
        Assert.NotEqual(0, Loudness(Hear(1)));
    }

    [Theory]
    [InlineData(1)]
    [InlineData(20)]
    public void Many_effects_at_once_are_no_louder_than_a_jingle(int rockets)
    {
        const string Rocket = "sfx_powerup_rocket_explode", Fanfare = "sfx_levelClear_enter_jingle";
        Rendered(Rocket);
        for (var i = 0; i < rockets; i++)
        {
            _world.Sounds.Play(Rocket);
            Hear(0.03);
        }
        Assert.InRange(Loudness(Hear(0.3)), 0.01, Loudness(Samples(Fanfare).AsSpan(0, Synth.Rate)));
    }

    [Fact]
    public void A_tune_waits_for_the_end_of_a_jingle()
    {
        var jingle = Samples(Jingle);
        _world.Sounds.Play(Jingle);
        _world.Sounds.Play(OtherTune);
        var start = Hear(0.5);
        _world.Sounds.Play(Tune);
        // The last notes of the jingle ring on for 1.5 seconds.
        var alone = jingle.Length / 2.0 / Synth.Rate - 1.6;
        Assert.Equal(0, Difference([.. start, .. Hear(alone - 0.5)], jingle), 0.001);
        Hear(1.6);
        Assert.NotEqual(0, Loudness(Hear(0.5)));
    }

    [Fact]
    public void Music_steps_back_for_a_jingle_and_returns()
    {
        var jingle = Rendered(Jingle);
        var (alone, other) = (new Mixer(), new Sounds(_world.Clock));
        other.Mixer = alone;
        other.Play(Tune);
        _world.Sounds.Play(Tune);
        Hear(0.1);
        Hear(alone, 0.1);
        _world.Sounds.Play(Jingle, 0.00001f);
        Assert.Equal(-jingle.Duck, StepsBack(0.06, 1), 0.1);
        Assert.Equal(0, StepsBack(jingle.Seconds + 0.5, 1), 0.1);

        double StepsBack(double after, double seconds)
        {
            Hear(after);
            Hear(alone, after);
            return 20 * Math.Log10(Loudness(Hear(seconds)) / Loudness(Hear(alone, seconds)));
        }
    }

    [Theory]
    [InlineData("0.3 1.1 0.3", "0 1 0 1")]
    [InlineData("0.02 0.3", "0 - 1")]
    [InlineData("0.3 0.3 0.3 0.3", "0 1 2 3 3")]
    public void An_effect_gets_higher_when_it_is_soon_repeated(string pauses, string steps)
    {
        var all = Enumerable.Range(0, Rendered(Climbing).Steps).Select(step => Samples(Climbing, step)).ToArray();
        var heard = new List<string> { Step() };
        foreach (var pause in pauses.Split(' '))
        {
            _world.Step(float.Parse(pause, System.Globalization.CultureInfo.InvariantCulture));
            heard.Add(Step());
        }
        Assert.Equal(steps, string.Join(' ', heard));

        string Step()
        {
            var fresh = new Mixer();
            _world.Sounds.Mixer = fresh;
            _world.Sounds.Play(Climbing);
            var heard = new float[9600];
            fresh.Mix(heard);
            var step = Array.FindIndex(all, samples => Difference(heard, samples) < 0.001);
            return step < 0 ? "-" : $"{step}";
        }
    }

    [Fact]
    public void A_stopped_sound_fades_within_30_ms_without_a_click()
    {
        Rendered(Jingle);
        var sound = _world.Sounds.Play(Jingle);
        var before = Hear(0.5);
        _world.Sounds.Stop(sound);
        Assert.False(_world.Sounds.IsPlaying(Jingle));
        var fade = Hear(0.03);
        Assert.True(Loudness(fade.AsSpan(0, 200)) > Loudness(before.AsSpan(^200..)) / 2);
        Assert.All(Hear(0.1), sample => Assert.Equal(0, sample));
    }

    [Fact]
    public void A_muted_category_goes_on_unheard()
    {
        var samples = Alone(Tune, 3);
        _world.Sounds.Category(Sounds.Music).Volume = 0;
        _world.Sounds.Play(Tune);
        Assert.Equal(0, Loudness(Hear(1)));
        Assert.True(_world.Sounds.IsPlaying(Tune));
        _world.Sounds.Category(Sounds.Music).Volume = 0.5f;
        Hear(1);
        Assert.Equal(Loudness(samples.AsSpan(4 * Synth.Rate, 2 * Synth.Rate)) / 2, Loudness(Hear(1)), 0.0001);
    }

    [Fact]
    public void A_controller_sets_how_loud_its_categories_are()
    {
        using var authored = new Authored(("sounds.xml",
            """<Node><SoundController><SoundCategory name="BGM" volume="0.4" /></SoundController></Node>"""));
        authored.Make("sounds");
        Assert.Equal((0.4f, 1), (authored.World.Sounds.Category("BGM").Volume, authored.World.Sounds.Category("SFX").Volume));
    }

    [Fact]
    public void Released_samples_are_made_again_and_sound_the_same()
    {
        const string Name = "sfx_common_click";
        var before = Make();
        Sound.Tidy(0, Environment.TickCount64 + 10_000);
        Assert.Null(Sound.Get(Name).Hold(0));
        Assert.Equal(before, Make());

        short[] Make()
        {
            Sound.Get(Name).Render(0);
            using var samples = Sound.Get(Name).Hold(0)!;
            return samples.Samples.ToArray();
        }
    }

    [Fact]
    public void Without_a_device_a_sound_ends_by_time()
    {
        _world.Sounds.Mixer = null;
        var sound = _world.Sounds.Play(Jingle);
        _world.Step(3);
        Assert.True(_world.Sounds.IsPlaying(sound));
        _world.Step(2);
        Assert.False(_world.Sounds.IsPlaying(sound));
    }

    [Fact]
    public void Stopping_a_category_leaves_the_others_alone()
    {
        _world.Sounds.Play(Tune);
        _world.Sounds.Play(Gallop);
        _world.Sounds.StopAll(Sounds.Music);
        Assert.Equal((false, true), (_world.Sounds.IsPlaying(Tune), _world.Sounds.IsPlaying(Gallop)));
    }

    [Fact]
    public void A_missing_sound_is_silence_and_one_line_in_the_log()
    {
        var lines = new System.Collections.Concurrent.ConcurrentQueue<string>();
        Log.Written += Note;
        for (var i = 0; i < 3; i++) Assert.Equal(default, _world.Sounds.Play("sfx_of_nobody"));
        Log.Written -= Note;
        Assert.Single(lines);

        void Note(LogEntry entry)
        {
            if (entry.Message.Contains("sfx_of_nobody")) lines.Enqueue(entry.Message);
        }
    }

    [Fact]
    public void Playing_makes_no_garbage()
    {
        Rendered(Climbing);
        var output = new float[2048];
        for (var i = 0; i < 100; i++) Frame();
        Assert.Equal(0, Garbage.Of(() =>
        {
            for (var i = 0; i < 100; i++) Frame();
        }));

        void Frame()
        {
            _world.Step(0.03f);
            _world.Sounds.Play(Climbing);
            _mixer.Mix(output);
        }
    }

    [Fact]
    public void Every_sound_of_the_game_can_be_read()
    {
        var files = Directory.GetFiles(Content.FileOf("Sounds/SFX")).Concat(Directory.GetFiles(Content.FileOf("Sounds/BGM")));
        Assert.All(files, file => Assert.NotEqual(0, Sound.Get(Path.GetFileNameWithoutExtension(file)).Seconds));
    }
}
