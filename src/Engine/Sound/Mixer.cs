namespace Engine;

/// Sums up what plays. The game's thread gives the orders, the sound device's thread takes the samples.
sealed class Mixer : IDisposable
{
    /// Loudness changes from block to block, gliding in between.
    const int Block = 64;
    const float BlockSeconds = (float)Block / Synth.Rate;

    /// How long a sound takes to fall silent, and one tune to give way to the next.
    public const float Fade = 0.03f;
    const float CrossFade = 0.6f;

    /// How fast the music steps back for a jingle, and how slowly it returns.
    const float StepBack = 0.06f, Return = 0.5f;

    /// An effect that takes longer to be rendered comes too late to be heard. A great moment still wants its jingle.
    const float Patience = 0.1f, PatienceForJingles = 1;

    /// So many channels wait for music: a tune that found none would be missing until the next one.
    const int ChannelsForMusic = 4;

    struct Channel
    {
        public int Id, Step;
        public Sound Sound;
        public SoundCategory Category;
        public bool IsMusic, IsStopping;
        public float Volume, Pitch;

        /// Who renders the samples of a loop.
        public Tune? Tune;

        /// None until they are rendered.
        public Tape<short>? Samples;
        public float Waited;
        public double Position;

        /// Grows to 1 when it starts softly, falls to 0 when it stops.
        public float Presence, FadeSeconds;

        /// What its samples were last multiplied by.
        public float Gain;
    }

    /// All falls silent softly, then time should stand still for it.
    public bool IsPaused { get; set; }

    readonly Lock gate = new();
    readonly Channel[] channels = new Channel[64];
    int count;

    /// How far tunes were heard, in seconds: each goes on from there when it is played again.
    readonly Dictionary<Sound, double> left = [];

    /// By how many dB the music steps back now, and by how many at most since it last stood in front.
    float duck, deepest;

    /// Whether a tune could fall silent within the next second, as too little of it is rendered.
    public bool IsTuneLate
    {
        get
        {
            lock (gate)
            {
                foreach (ref var channel in channels.AsSpan(0, count)) if (channel.Tune is { Ahead: <= 2 }) return true;
                return false;
            }
        }
    }

    /// Music takes over from the music that plays.
    public void Play(int id, Sound sound, int step, SoundCategory category, bool isMusic, float volume, float pitch)
    {
        lock (gate)
        {
            var takesOver = false;
            foreach (ref var other in channels.AsSpan(0, count))
            {
                if (!isMusic || !other.IsMusic) continue;
                Stop(ref other, CrossFade);
                takesOver = true;
            }
            if (count >= channels.Length - (isMusic ? 0 : ChannelsForMusic)) return;
            channels[count] = new()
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
                Tune = sound.IsLoop ? sound.Begin(isMusic ? left.GetValueOrDefault(sound) : 0) : null,
            };
            Request(ref channels[count++]);
        }
    }

    public void Stop(int id)
    {
        lock (gate)
            foreach (ref var channel in channels.AsSpan(0, count))
                if (channel.Id == id) Stop(ref channel, channel.IsMusic ? CrossFade : Fade);
    }

    /// All of a category, or all that plays.
    public void StopAll(SoundCategory? category)
    {
        lock (gate)
            foreach (ref var channel in channels.AsSpan(0, count))
                if (category is null || channel.Category == category) Stop(ref channel, Fade);
    }

    void Stop(ref Channel channel, float seconds)
    {
        if (channel is { IsMusic: true, IsStopping: false, Tune: { } tune }) left[channel.Sound] = tune.Seconds;
        channel.FadeSeconds = channel.IsStopping ? Math.Min(channel.FadeSeconds, seconds) : seconds;
        channel.IsStopping = true;
    }

    /// The next samples of all that plays, left and right in turn.
    public void Mix(Span<float> output)
    {
        output.Clear();
        lock (gate)
            for (var rest = output; rest.Length > 0; rest = rest[Math.Min(Block * 2, rest.Length)..])
                MixBlock(rest[..Math.Min(Block * 2, rest.Length)]);
        Synth.Limit(output);
    }

    void MixBlock(Span<float> block)
    {
        var music = StepMusicBack();
        for (var i = count - 1; i >= 0; i--)
        {
            ref var channel = ref channels[i];
            if (GoOn(ref channel, IsPaused ? 0 : channel.IsMusic ? music : 1, block)) continue;
            Release(ref channel);
            channel = channels[--count];
        }
    }

    static void Release(ref Channel channel)
    {
        if (channel.Tune is null) channel.Samples?.Dispose();
        else channel.Tune.Dispose();
    }

    public void Dispose()
    {
        lock (gate)
        {
            foreach (ref var channel in channels.AsSpan(0, count)) Release(ref channel);
            count = 0;
        }
    }

    /// What the music is multiplied by.
    float StepMusicBack()
    {
        var wanted = 0f;
        foreach (ref var channel in channels.AsSpan(0, count))
            if (channel is { IsStopping: false, Samples: not null, Category.Volume: > 0 }) wanted = Math.Max(wanted, channel.Sound.Duck);
        if (wanted >= duck) duck = Math.Min(wanted, duck + wanted * BlockSeconds / StepBack);
        else duck = Math.Max(wanted, duck - deepest * BlockSeconds / Return);
        deepest = duck == 0 ? 0 : Math.Max(deepest, duck);
        return MathF.Pow(10, -duck / 20);
    }

    /// Makes sure that its samples come, from another thread.
    static void Request(ref Channel channel)
    {
        if (channel.Tune is null) channel.Sound.Request(channel.Step);
        else channel.Tune.Request();
    }

    /// Adds a channel's share. False when it has ended.
    static bool GoOn(ref Channel channel, float loudness, Span<float> block)
    {
        channel.Presence = Math.Clamp(channel.Presence + (channel.IsStopping ? -1 : 1) * BlockSeconds / channel.FadeSeconds, 0, 1);
        var target = channel.Volume * channel.Category.Volume * channel.Presence * loudness;
        if (channel.Samples is null)
        {
            channel.Samples = channel.Tune is null ? channel.Sound.Hold(channel.Step) : channel.Tune.Samples;
            // They may have been given up just before.
            if (channel.Samples is null) Request(ref channel);
            channel.Waited += BlockSeconds;
            var patience = channel.Tune is not null ? float.PositiveInfinity : channel.Sound.IsJingle ? PatienceForJingles : Patience;
            if (channel.Samples is null) return !channel.IsStopping && channel.Waited < patience;
            channel.Gain = target;
        }
        if (channel.Tune is { IsReady: false }) return !channel.IsStopping;

        const float Steepest = BlockSeconds / Fade;
        var gain = channel.Gain;
        channel.Gain = Math.Clamp(target, gain - Steepest, gain + Steepest);
        return Add(ref channel, gain, block) && !(channel.IsStopping && channel.Gain == 0);
    }

    /// Reads between the samples where the pitch asks for it. False at the end of a sound that plays once.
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
