namespace Engine;

/// <summary>Mixes all sounds that play. The game's thread starts and stops them, the sound device's thread fetches the samples.</summary>
sealed class Mixer : IDisposable
{
    /// <summary>Pairs of samples in a block. Each block has its own volume, and glides to it from that of the last one.</summary>
    const int Block = 64;
    const float BlockSeconds = (float)Block / Synth.Rate;

    /// <summary>`Fade`: seconds in which a stopped sound fades. `CrossFade`: seconds in which one tune fades out and the next one fades in.</summary>
    public const float Fade = 0.03f;
    const float CrossFade = 0.6f;

    /// <summary>`DuckSeconds`: time in which the music gets softer for a jingle. `ReturnSeconds`: time in which it gets loud again.</summary>
    const float DuckSeconds = 0.06f, ReturnSeconds = 0.5f;

    /// <summary>Seconds before the end of a jingle in which only its last notes ring on: the music comes back.</summary>
    const double LastNotes = 1.5;

    /// <summary>`MaxPower`: if the mean square of the effects' samples is higher, all effects get softer. `PowerSeconds`: time over which the mean is
    /// taken. So even many effects at once are no louder than the jingle of a won level.</summary>
    const float MaxPower = 0.011f, PowerSeconds = 0.06f;

    /// <summary>Seconds after which an effect that is still not rendered is dropped: it would be heard too late. Jingles may come later.</summary>
    const float MaxDelay = 0.1f, MaxDelayOfJingles = 1;

    /// <summary>Channels that only music may use: a tune without a channel would be missing until the next one.</summary>
    const int ChannelsForMusic = 4;

    struct Channel
    {
        public int Id, Step;
        public Sound Sound;
        public SoundCategory Category;
        public bool IsMusic, IsStopping;
        public float Volume, Pitch;

        /// <summary>Renders the samples of a loop; null for sounds that play once.</summary>
        public Tune? Tune;

        /// <summary>The rendered samples; null until they are ready.</summary>
        public Tape<short>? Samples;
        public float Waited;
        public double Position;

        /// <summary>`Presence`: volume from 0 to 1 while the sound fades in or out. `FadeSeconds`: time that this takes.</summary>
        public float Presence, FadeSeconds;

        /// <summary>Factor for the samples at the end of the last block.</summary>
        public float Gain;
    }

    /// <summary>While true, all sounds fade to silence but go on unheard: pause the sound device, too.</summary>
    public bool IsPaused { get; set; }

    readonly Lock _gate = new();
    readonly Channel[] _channels = new Channel[64];
    int _count;

    /// <summary>Seconds up to which each stopped tune was heard: it goes on from there when it is played again.</summary>
    readonly Dictionary<Sound, double> _heardSeconds = [];

    /// <summary>`_duck`: dB by which the music is softer now. `_deepest`: largest value of `_duck` since the music was last at full volume.</summary>
    float _duck, _deepest;

    /// <summary>`_power`: mean square of the effects' latest samples.
    /// `_softness`: factor for the volume of all effects; below 1 if `_power` is too high.</summary>
    float _power, _softness = 1;

    /// <summary>True if so little of a tune is rendered that it could fall silent within the next second.</summary>
    public bool IsTuneLate
    {
        get
        {
            lock (_gate)
            {
                foreach (ref var channel in _channels.AsSpan(0, _count)) if (channel.Tune is { Ahead: <= 2 }) return true;
                return false;
            }
        }
    }

    /// <summary>Starts a sound. Music takes the place of the music that plays, by a cross-fade.</summary>
    public void Play(int id, Sound sound, int step, SoundCategory category, bool isMusic, float volume, float pitch)
    {
        lock (_gate)
        {
            var takesOver = false;
            foreach (ref var other in _channels.AsSpan(0, _count))
            {
                if (!isMusic || !other.IsMusic) continue;
                Stop(ref other, CrossFade);
                takesOver = true;
            }
            if (_count >= _channels.Length - (isMusic ? 0 : ChannelsForMusic)) return;
            _channels[_count] = new()
            {
                Id = id,
                Sound = sound,
                Step = step,
                Category = category,
                IsMusic = isMusic,
                Volume = volume,
                Pitch = pitch,
                Presence = takesOver ? 0 : 1,
                FadeSeconds = CrossFade,
                Tune = sound.IsLoop ? sound.Begin(isMusic ? _heardSeconds.GetValueOrDefault(sound) : 0) : null,
            };
            Request(ref _channels[_count++]);
            // Render the next pitch in advance: the effect climbs to it if it is played again soon.
            if (step + 1 < sound.Steps) sound.Request(step + 1);
        }
    }

    public void Stop(int id)
    {
        lock (_gate)
            foreach (ref var channel in _channels.AsSpan(0, _count))
                if (channel.Id == id) Stop(ref channel, channel.IsMusic ? CrossFade : Fade);
    }

    /// <summary>Stops all sounds of a category, or all sounds if it is null.</summary>
    public void StopAll(SoundCategory? category)
    {
        lock (_gate)
            foreach (ref var channel in _channels.AsSpan(0, _count))
                if (category is null || channel.Category == category) Stop(ref channel, Fade);
    }

    void Stop(ref Channel channel, float seconds)
    {
        if (channel is { IsMusic: true, IsStopping: false, Tune: { } tune }) _heardSeconds[channel.Sound] = tune.Seconds;
        channel.FadeSeconds = channel.IsStopping ? Math.Min(channel.FadeSeconds, seconds) : seconds;
        channel.IsStopping = true;
    }

    /// <summary>Fills `output` with the next samples of all sounds that play, left and right in turn.</summary>
    public void Mix(Span<float> output)
    {
        output.Clear();
        lock (_gate)
            for (var rest = output; rest.Length > 0; rest = rest[Math.Min(Block * 2, rest.Length)..])
                MixBlock(rest[..Math.Min(Block * 2, rest.Length)]);
        Synth.Limit(output);
    }

    void MixBlock(Span<float> block)
    {
        Span<float> effects = stackalloc float[Block * 2];
        effects = effects[..block.Length];
        effects.Clear();
        var (music, hasJingle) = (DuckMusic(), HasJingle());
        for (var i = _count - 1; i >= 0; i--)
        {
            ref var channel = ref _channels[i];
            // A tune waits for the end of a jingle: two tempos at a time are noise.
            var isWaiting = hasJingle && channel is { IsMusic: true, Samples: null };
            var target = channel.IsMusic || channel.Sound.IsJingle ? block : effects;
            if (isWaiting ? !channel.IsStopping : AddChannel(ref channel, IsPaused ? 0 : channel.IsMusic ? music : 1, target)) continue;
            Release(ref channel);
            channel = _channels[--_count];
        }
        AddSoftened(effects, block);
    }

    /// <summary>Returns true while a jingle plays, except for its last notes.</summary>
    bool HasJingle()
    {
        foreach (ref var channel in _channels.AsSpan(0, _count))
            if (channel is { IsStopping: false, Sound.IsJingle: true, Category.Volume: > 0 } && !IsRingingOut(channel)) return true;
        return false;
    }

    static bool IsRingingOut(in Channel channel) =>
        channel is { Sound.IsJingle: true, Samples.Samples.Length: var length } && length / 2 - channel.Position < LastNotes * Synth.Rate;

    /// <summary>Adds the sum of all effects to the block, softer if it is too loud.</summary>
    void AddSoftened(ReadOnlySpan<float> effects, Span<float> block)
    {
        var sum = 0f;
        foreach (var sample in effects) sum += sample * sample;
        _power += (sum / effects.Length - _power) * BlockSeconds / PowerSeconds;
        var wanted = _power > MaxPower ? MathF.Sqrt(MaxPower / _power) : 1;
        var rise = (wanted - _softness) / effects.Length;
        for (var i = 0; i < effects.Length; i++) block[i] += effects[i] * (_softness += rise);
        _softness = wanted;
    }

    static void Release(ref Channel channel)
    {
        if (channel.Tune is null) channel.Samples?.Dispose();
        else channel.Tune.Dispose();
    }

    public void Dispose()
    {
        lock (_gate)
        {
            foreach (ref var channel in _channels.AsSpan(0, _count)) Release(ref channel);
            _count = 0;
        }
    }

    /// <summary>Returns the factor for the volume of the music, and moves it towards the one that the playing sounds ask for.</summary>
    float DuckMusic()
    {
        var wanted = 0f;
        foreach (ref var channel in _channels.AsSpan(0, _count))
            if (channel is { IsStopping: false, Samples: not null, Category.Volume: > 0 } && !IsRingingOut(channel))
                wanted = Math.Max(wanted, channel.Sound.Duck);
        if (wanted >= _duck) _duck = Math.Min(wanted, _duck + wanted * BlockSeconds / DuckSeconds);
        else _duck = Math.Max(wanted, _duck - _deepest * BlockSeconds / ReturnSeconds);
        _deepest = _duck == 0 ? 0 : Math.Max(_deepest, _duck);
        return MathF.Pow(10, -_duck / 20);
    }

    /// <summary>Makes sure that another thread renders the channel's samples.</summary>
    static void Request(ref Channel channel)
    {
        if (channel.Tune is null) channel.Sound.Request(channel.Step);
        else channel.Tune.Request();
    }

    /// <summary>Adds the next samples of a channel to the block. Returns false when it has ended.</summary>
    static bool AddChannel(ref Channel channel, float loudness, Span<float> block)
    {
        channel.Presence = Math.Clamp(channel.Presence + (channel.IsStopping ? -1 : 1) * BlockSeconds / channel.FadeSeconds, 0, 1);
        var target = channel.Volume * channel.Category.Volume * channel.Presence * loudness;
        if (channel.Samples is null)
        {
            channel.Samples = channel.Tune is null ? channel.Sound.Hold(channel.Step) : channel.Tune.Samples;
            // Ask for the samples again: the memory budget may have freed them just before.
            if (channel.Samples is null) Request(ref channel);
            channel.Waited += BlockSeconds;
            var maxDelay = channel.Tune is not null ? float.PositiveInfinity : channel.Sound.IsJingle ? MaxDelayOfJingles : MaxDelay;
            if (channel.Samples is null) return !channel.IsStopping && channel.Waited < maxDelay;
            channel.Gain = target;
        }
        if (channel.Tune is { IsReady: false }) return !channel.IsStopping;

        const float Steepest = BlockSeconds / Fade;
        var gain = channel.Gain;
        channel.Gain = Math.Clamp(target, gain - Steepest, gain + Steepest);
        return Add(ref channel, gain, block) && !(channel.IsStopping && channel.Gain == 0);
    }

    /// <summary>Adds the channel's samples, interpolated if it has another pitch. Returns false at the end of a sound that plays once.</summary>
    static bool Add(ref Channel channel, float gain, Span<float> block)
    {
        const float Unit = 1f / short.MaxValue;
        ReadOnlySpan<short> samples = channel.Samples!.Samples;
        var pairs = samples.Length / 2;
        var rise = (channel.Gain - gain) * 2 / block.Length;
        for (var i = 0; i < block.Length; i += 2, gain += rise)
        {
            var at = (int)channel.Position;
            var next = at + 1 < pairs ? at + 1 : channel.Tune is null ? at : 0;
            var part = (float)(channel.Position - at);
            block[i] += (samples[2 * at] + (samples[2 * next] - samples[2 * at]) * part) * Unit * gain;
            block[i + 1] += (samples[2 * at + 1] + (samples[2 * next + 1] - samples[2 * at + 1]) * part) * Unit * gain;
            channel.Position += channel.Pitch;
            if (channel.Position < pairs) continue;
            if (channel.Tune is null) return false;
            channel.Position -= pairs;
        }
        channel.Tune?.Follow(channel.Position);
        return true;
    }
}
