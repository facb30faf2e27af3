namespace Fernwick;

public static class SpriteExtensions
{
    // Uses the picture of the current theme, if that has one with this path.

    public static void SetSprite(this Sprite sprite, string spritePath) => sprite.Picture = sprite.World.Resources.Load<Picture>(spritePath);
    public static void SetSprite(this Image image, string spritePath) => image.Picture = image.World.Resources.Load<Picture>(spritePath);
}
