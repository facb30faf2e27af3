namespace Fernwick;

public static class NodeExtensions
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
}
