namespace Fernwick;

/// <summary>Shows an egg in its colour. The template has a node for each colour.</summary>
public sealed class ElementView_EasterEgg : ElementView
{
    readonly List<ColorData> _colorDatas = [];

    public void SetColor(PieceColorType colorType)
    {
        foreach (var data in _colorDatas) data.colorObject.Active = data.pieceColorType == colorType;
    }

    public sealed class ColorData
    {
        public PieceColorType pieceColorType;
        public Node colorObject = null!;
    }
}
