namespace Fernwick;

/// <summary>Lists the cells that an element covers, and its products: the elements that it turns into or creates.
/// Both are computed once for each pooled object.</summary>
public abstract partial class AElement
{
    List<Coord> _coordOffsetList = [], _bottomCoordOffsetList = [];
    List<RandomElementInfo>? _randomGenerateElementInfoListRecursive;

    public List<ElementInfo> GenerateElementInfoList { get; private set; } = [];

    /// <summary>Fills the lists of this component. Called by `OnCreate`, or by `ElementResManager` for a template,
    /// which never runs `OnCreate`.</summary>
    internal void InitLists()
    {
        InitCoordOffsetList();
        GenerateElementInfoList = MakeGenerateElementInfoList();
    }

    // ---- covered cells, as offsets from the element's own cell

    public virtual List<Coord> GetCoordOffsetList() => _coordOffsetList;
    public List<Coord> GetBottomCoordOffsetList() => _bottomCoordOffsetList.Count > 0 ? _bottomCoordOffsetList : MakeBottomCoordOffsetList2();

    public void InitCoordOffsetList()
    {
        _coordOffsetList = MakeCoordOffsetList2();
        _bottomCoordOffsetList = MakeBottomCoordOffsetList2();
    }

    protected virtual List<Coord> MakeCoordOffsetList2() => [Coord.zero];
    public virtual List<Coord> MakeCoordOffsetList(int stage) => [Coord.zero];

    /// <summary>Returns the cells of a rectangle, which begins at the element's own cell and extends up and to the right,
    /// and the additional cells.</summary>
    protected static List<Coord> MakeFootprint(Coord size, Coord[] additional)
    {
        var offsets = new List<Coord>();
        for (var y = 0; y < size.y; y++) for (var x = 0; x < size.x; x++) offsets.Add(new(x, y));
        offsets.AddRange(additional);
        return offsets;
    }

    /// <summary>Returns the lowest cell of each column.</summary>
    protected List<Coord> MakeBottomCoordOffsetList2()
    {
        var offsets = GetCoordOffsetList();
        if (offsets.Count == 0) offsets = MakeCoordOffsetList2();
        var lowest = new List<Coord>();
        foreach (var offset in offsets)
        {
            var column = lowest.FindIndex(other => other.x == offset.x);
            if (column < 0) lowest.Add(offset);
            else if (offset.y < lowest[column].y) lowest[column] = offset;
        }
        return lowest;
    }

    // ---- products

    protected virtual List<ElementInfo> MakeGenerateElementInfoList() => [];
    protected virtual List<RandomElementInfo> MakeRandomGenerateElementInfoListRecursively() => [];

    /// <summary>Returns the products of this stage and of all lower stages, each followed by its own products.</summary>
    public virtual List<ElementInfo> MakeStageGenerateElementInfoListRecursively(int stage) => [];

    public List<RandomElementInfo> GetRandomGenerateElementInfoListRecursive() =>
        _randomGenerateElementInfoListRecursive ??= MakeRandomGenerateElementInfoListRecursively();

    // ---- average difficulty of the products

    public int CalcAvgRandomGenerateBlockerScore(int sinkerHeight, int nonFallingHeight)
    {
        int total = 0, paths = 0;
        Walk(this, 0);
        return paths == 0 ? 0 : total / paths;

        // Adds up the scores of the products, and of the products' own products. Returns false if the element has no products.
        bool Walk(AElement element, int score)
        {
            var products = element.GetRandomGenerateElementInfoListRecursive();
            if (products.Count == 0) return false;
            var added = products.Count == 1 ? 0 : Average(products);
            foreach (var info in products)
            {
                var product = ElementResManager.GetElementResource(info.ID);
                if (product is not null && Walk(product, score + added)) continue;
                total += score + (products.Count == 1 && product is not null ? ScoreOf(product, info) : added);
                paths++;
            }
            return true;
        }

        int Average(List<RandomElementInfo> products)
        {
            int chances = 0, weighted = 0;
            foreach (var info in products)
            {
                if (ElementResManager.GetElementResource(info.ID) is not { } product) continue;
                chances += info.chance;
                weighted += info.chance * ScoreOf(product, info);
            }
            return chances == 0 ? 0 : weighted / chances;
        }

        int ScoreOf(AElement product, RandomElementInfo info) => product.GetMaxBlockerScore(info.stage, sinkerHeight, nonFallingHeight);
    }
}
