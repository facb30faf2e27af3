namespace Fernwick;

/// A part of a level's data. All worlds share it: who wants to change one works on a clone.
public abstract class AInGameLevelSubData
{
    /// With which version of the game the part was written.
    public string? applicationVersion;
}
