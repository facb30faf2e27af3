namespace Fernwick;

/// <summary>A tile under a cell, or a quarter of the frame round the board.</summary>
public sealed class BoardCellBg : Component
{
    Sprite _spriteRenderer = null!;
    Picture? _cellBgFilledSprite = null;
    readonly List<Picture> _cellBgSprites = [];

    public void SetSpriteAt(int index) => _spriteRenderer.Picture = _cellBgSprites[index];
    public void SetFilled() => _spriteRenderer.Picture = _cellBgFilledSprite;
}
