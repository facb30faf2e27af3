namespace Fernwick;

/// A product of an element: an element that it turns into or creates.
public sealed class ElementInfo
{
    public int ID;
    public int stage;
    public ElementGenerateType generateType;

    /// Stage whose loss creates the product; 0 if the product appears when the element dies.
    public int generatorStage;
    public int count = 1;
    public DieType dieType;
}

/// One of several possible products. `chance` is a weight.
public sealed class RandomElementInfo
{
    public int ID;
    public int stage;
    public int chance;
}
