namespace Fernwick;

/// <summary>A log that gets one cell shorter with each lost stage. The log covers one cell more than it has stages.</summary>
public sealed class BE_SawLog : BE_Common
{
    public override void InitStage(int stage)
    {
        base.InitStage(stage);
        InitCoordOffsetList();
    }

    protected override List<Coord> MakeCoordOffsetList2() => MakeCoordOffsetList(CurrStage > 0 ? CurrStage : GetStageDataCount());

    /// <summary>Returns the cells that the log covers at this stage. The cells farthest from the log's own cell disappear first.</summary>
    public override List<Coord> MakeCoordOffsetList(int stage)
    {
        var offsets = MakeFootprint(Size, _additionalCoordOffsets);
        offsets.Sort(static (a, b) => Coord.Distance(a, Coord.zero) - Coord.Distance(b, Coord.zero));
        if (offsets.Count > stage + 1) offsets.RemoveRange(stage + 1, offsets.Count - stage - 1);
        return offsets;
    }

    /// <summary>Shows hits at the end that is cut off.</summary>
    protected override Vector2 HitPos => GetCoordOffsetList() is [.., var end] ? Board.GetWorldPos(Coord + end) : base.HitPos;

    protected override bool OnHit()
    {
        var isHit = base.OnHit();
        if (!IsDestroyed && CurrStage > 0) Shorten();
        return isHit;
    }

    /// <summary>Frees the cells that the log no longer covers, unless another element lies there by now.</summary>
    void Shorten()
    {
        var before = GetCoordOffsetList();
        InitCoordOffsetList();
        foreach (var offset in before)
            if (!GetCoordOffsetList().Contains(offset) && Board.GetBaseElement(Coord + offset) == this)
                Board.RemoveBaseElementOnlyOnCoord(Coord + offset);
    }
}
