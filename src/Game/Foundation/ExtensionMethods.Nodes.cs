namespace Fernwick;

public static partial class ExtensionMethods
{
    public static void ResetLocal(this Node node)
    {
        node.Position = default;
        node.Z = 0;
        node.Rotation = 0;
        node.Scale = Vector2.One;
    }

    /// The picture comes from the world's theme when that has one of this path.
    public static void SetSprite(this Sprite sprite, string spritePath) => sprite.Picture = sprite.World.Resources.Load<Picture>(spritePath);
    public static void SetSprite(this Image image, string spritePath) => image.Picture = image.World.Resources.Load<Picture>(spritePath);

    /// Runs the routines one after another, then the callback.
    public static Routine StartMultipleCoroutine(this Component owner, Action? callback, params IEnumerator<Wait>[] routines)
    {
        return owner.StartRoutine(Run());

        IEnumerator<Wait> Run()
        {
            foreach (var routine in routines) yield return Wait.For(routine);
            callback?.Invoke();
        }
    }

    public static string LowerFirstChar(this string text) => text.Length < 2 ? text : char.ToLowerInvariant(text[0]) + text[1..];
}
