namespace Fernwick;

/// The cells that an element covers, and the elements that it turns into or brings forth. Worked out once for each object.
public abstract partial class AElement
{
    List<Coord> _coordOffsetList = [], _bottomCoordOffsetList = [];
    List<RandomElementInfo>? _randomGenerateElementInfoListRecursive;

    public List<ElementInfo> GenerateElementInfoList { get; private set; } = [];

    /// Also for a template's bare component, which is only asked and never created.
    internal void InitLists()
    {
        InitCoordOffsetList();
        GenerateElementInfoList = MakeGenerateElementInfoList();
    }

    // ---- footprint: offsets from the anchor

    public virtual List<Coord> GetCoordOffsetList() => _coordOffsetList;
    public List<Coord> GetBottomCoordOffsetList() => _bottomCoordOffsetList.Count > 0 ? _bottomCoordOffsetList : MakeBottomCoordOffsetList2();

    public void InitCoordOffsetList()
    {
        _coordOffsetList = MakeCoordOffsetList2();
        _bottomCoordOffsetList = MakeBottomCoordOffsetList2();
    }

    protected virtual List<Coord> MakeCoordOffsetList2() => [Coord.zero];
    public virtual List<Coord> MakeCoordOffsetList(int stage) => [Coord.zero];

    /// A rectangle from the anchor up and to the right, and whatever lies beside it.
    protected static List<Coord> MakeFootprint(Coord size, Coord[] additional)
    {
        var offsets = new List<Coord>();
        for (var y = 0; y < size.y; y++) for (var x = 0; x < size.x; x++) offsets.Add(new(x, y));
        offsets.AddRange(additional);
        return offsets;
    }

    /// The lowest cell of each column.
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
    public virtual List<ElementInfo> MakeGenerateRealElementInfoList() => [];
    protected virtual List<RandomElementInfo> MakeRandomGenerateElementInfoListRecursively() => [];
    protected virtual List<ElementInfo> MakeAllGenerateElementInfoListRecursively(int stage, Func<int, AElement?> lookup) => [];

    /// What the stages up to this one are still to bring forth.
    public virtual List<ElementInfo> MakeStageGenerateElementInfoListRecursively(int stage, Func<int, AElement?> lookup) => [];

    public List<ElementInfo> MakeAllGenerateElementInfoListRecursively(Func<int, AElement?> lookup) =>
        MakeAllGenerateElementInfoListRecursively(GetStageDataCount(), lookup);

    public List<RandomElementInfo> GetRandomGenerateElementInfoListRecursive() =>
        _randomGenerateElementInfoListRecursive ??= MakeRandomGenerateElementInfoListRecursively();

    // ---- how hard the products make a board, on average

    public int CalcAvgRandomGenerateBlockerScore(int sinkerHeight, int nonFallingHeight, Func<int, AElement?> lookup, int sinkBS, int nonFallingBS) =>
        AverageScore(lookup, (element, stage) => element.GetMaxBlockerScore(stage, sinkerHeight, nonFallingHeight, sinkBS, nonFallingBS));

    public int CalcAvgRandomGenerateBlockerScore(Coord coord, Func<Coord, int> sinkerHeight, Func<Coord, int> nonFallingHeight,
        Func<int, AElement?> lookup, int sinkBS, int nonFallingBS) =>
        AverageScore(lookup, (element, stage) => element.GetMaxBlockerScore(stage, coord, sinkerHeight, nonFallingHeight, sinkBS, nonFallingBS));

    int AverageScore(Func<int, AElement?> lookup, Func<AElement, int, int> scoreOf)
    {
        int total = 0, paths = 0;
        Walk(this, 0);
        return paths == 0 ? 0 : total / paths;

        // False when the element brings forth nothing.
        bool Walk(AElement element, int score)
        {
            var products = element.GetRandomGenerateElementInfoListRecursive();
            if (products.Count == 0) return false;
            var added = products.Count == 1 ? 0 : Average(products);
            foreach (var info in products)
            {
                var product = lookup(info.ID);
                if (product is not null && Walk(product, score + added)) continue;
                total += score + (products.Count == 1 && product is not null ? scoreOf(product, info.stage) : added);
                paths++;
            }
            return true;
        }

        int Average(List<RandomElementInfo> products)
        {
            int chances = 0, weighted = 0;
            foreach (var info in products)
            {
                if (lookup(info.ID) is not { } product) continue;
                chances += info.chance;
                weighted += info.chance * scoreOf(product, info.stage);
            }
            return chances == 0 ? 0 : weighted / chances;
        }
    }
}
