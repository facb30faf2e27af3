namespace Fernwick;

public static class SpriteExtensions
{
    // The picture comes from the world's theme when that has one of this path.

    public static void SetSprite(this Sprite sprite, string spritePath) => sprite.Picture = sprite.World.Resources.Load<Picture>(spritePath);
    public static void SetSprite(this Image image, string spritePath) => image.Picture = image.World.Resources.Load<Picture>(spritePath);
}
