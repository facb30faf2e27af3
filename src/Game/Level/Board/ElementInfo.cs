namespace Fernwick;

/// One product of an element.
public sealed class ElementInfo
{
    public int ID;
    public int stage;
    public ElementGenerateType generateType;

    /// The stage whose loss brings it forth.
    public int generatorStage;
    public int count = 1;
    public DieType dieType;
}

/// One product out of several; the chance is a weight beside those of the others.
public sealed class RandomElementInfo
{
    public int ID;
    public int stage;
    public int chance;
}
