namespace Fernwick;

/// <summary>A product of an element: an element that it turns into or creates.</summary>
public sealed class ElementInfo
{
    public int ID;
    public int stage;
    public ElementGenerateType generateType;

    /// <summary>Stage whose loss creates the product; 0 if the product appears when the element dies.</summary>
    public int generatorStage;
    public int count = 1;
    public DieType dieType;
}

/// <summary>One of several possible products. `chance` is a weight.</summary>
public sealed class RandomElementInfo
{
    public int ID;
    public int stage;
    public int chance;
}
