namespace Fernwick;

/// Everybody has a face, and always the same one.
static class Portraits
{
    static readonly string[] faces =
        ("badger bat bear beaver boar duck ermine fawn fox frog hedgehog lynx"
        + " mole mouse otter owl rabbit raccoon raven robin snail squirrel stag wolf").Split(' ');

    public static Picture Of(string? id)
    {
        var hash = 2166136261u;
        foreach (var c in id ?? "") hash = (hash ^ c) * 16777619;
        return Picture.Get($"events/avatar_{faces[hash % faces.Length]}");
    }
}
