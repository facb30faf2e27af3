using Fernwick;

namespace Game.Tests;

public class ElementCatalogueTests
{
    /// Templates answer without an element of their kind.
    [Theory]
    [InlineData(1, PieceColorType.Red, 1)]
    [InlineData(6, PieceColorType.Orange, 1)]
    [InlineData(122, PieceColorType.Green, 1)]
    [InlineData(111, PieceColorType.None, 1)]
    public void A_kind_can_be_asked(int id, PieceColorType color, int cells)
    {
        var element = ElementResManager.GetElementResource(id)!;
        Assert.Equal(color, element.GetPieceColorType());
        Assert.Equal(cells, element.GetCoordOffsetList().Count);
        Assert.Null(ElementResManager.GetElementResource(98765));
    }
}
