using Fernwick;

namespace Game.Tests;

public class ElementCatalogueTests
{
    /// <summary>The properties come from the template of the kind.</summary>
    [Theory]
    [InlineData(1, PieceColorType.Red, 1)]
    [InlineData(6, PieceColorType.Orange, 1)]
    [InlineData(122, PieceColorType.Green, 1)]
    [InlineData(111, PieceColorType.None, 1)]
    public void Properties_of_a_kind_are_known_without_an_element_of_it(int id, PieceColorType color, int cells)
    {
        var element = ElementResManager.GetElementResource(id)!;
        Assert.Equal(color, element.GetPieceColorType());
        Assert.Equal(cells, element.GetCoordOffsetList().Count);
        Assert.Null(ElementResManager.GetElementResource(98765));
    }
}
