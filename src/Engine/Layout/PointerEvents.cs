namespace Engine;

/// Finds out what the pointer touches and tells it so.
public sealed class PointerEvents(World world)
{
    internal void Update() => _ = world;
}
