namespace Engine;

/// <summary>One note to play. Times in seconds, pitch in semitones (60 is middle C), gain in dB, pan from -1 to 1. `Take` is a number that makes
/// equal notes sound slightly different, such as the grains of a shaker.</summary>
readonly record struct Note(double Time, Voice Voice, double Pitch, double Length, double Gain, double Pan, int Take);

/// <summary>An instrument: layers that sound together.</summary>
sealed record Voice(SoundOptions Options, List<VoiceLayer> Layers);

/// <summary>A part of a voice: the kind of its sound (struck, plucked, tone or noise) and its options.</summary>
sealed record VoiceLayer(string Kind, SoundOptions Options)
{
    public bool IsRung => Kind is "struck" or "plucked";

    /// <summary>True if this layer sounds as long as the note is held. Other layers die away by themselves.</summary>
    public bool IsHeld => !IsRung && (Options["decay"] == 0 || Options.Has("sustain"));
}
