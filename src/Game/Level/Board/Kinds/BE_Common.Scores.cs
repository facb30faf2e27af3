namespace Fernwick;

/// <summary>Lists the products of all stages, and computes the difficulty score of the element.</summary>
public partial class BE_Common
{
    protected override List<ElementInfo> MakeGenerateElementInfoList() => MakeGenerateElementInfoList(GetStageDataCount(), false);

    public List<ElementInfo> MakeGenerateElementInfoList(int stage, bool onlyRealElement)
    {
        var infos = new List<ElementInfo>();
        for (var s = 1; s <= stage; s++)
            if (ProductOf(s) is { } info && (!onlyRealElement || info.generateType != ElementGenerateType.Goal)) infos.Add(info);
        foreach (var data in _randomChangeDatasWhenDie) infos.Add(new() { ID = data.ID, stage = data.stage, dieType = DieType.Normal });
        return infos;
    }

    ElementInfo? ProductOf(int stage)
    {
        var data = GetStageData(stage);
        if (data.generateByHitStage_ID == 0) return null;
        var width = 2 * data.generateByHitStage_Distance + 1;
        return new()
        {
            ID = data.generateByHitStage_ID,
            stage = data.generateByHitStage_Stage,
            generateType = data.elementGenerateType,
            generatorStage = stage,
            dieType = _dieType,
            count = data.elementGenerateType switch
            {
                ElementGenerateType.OffsetList => data.generateByHitStage_OffsetList.Count,
                ElementGenerateType.Distance => width * width,
                _ => 1,
            },
        };
    }

    public override List<ElementInfo> MakeStageGenerateElementInfoListRecursively(int stage) =>
        WithProducts(MakeGenerateElementInfoList(stage, false).FindAll(static info => info.generatorStage > 0));

    /// <summary>Returns the products, each followed by its own products.</summary>
    static List<ElementInfo> WithProducts(List<ElementInfo> infos)
    {
        var all = new List<ElementInfo>();
        foreach (var info in infos)
        {
            all.Add(info);
            if (ElementResManager.GetElementResource(info.ID) is BE_Common product)
                all.AddRange(WithProducts(product.MakeGenerateElementInfoList(info.stage, false)));
        }
        return all;
    }

    protected override List<RandomElementInfo> MakeRandomGenerateElementInfoListRecursively() =>
        [.. _randomChangeDatasWhenDie.Select(static data => new RandomElementInfo { ID = data.ID, stage = data.stage, chance = data.chance })];

    // ---- difficulty scores

    readonly record struct StageScore(int Score, bool Sinks, bool Stays);

    bool StaysForGood => _dieType is DieType.DisableAfterCompleteGoal or DieType.DisableAfterCompleteGenerate or DieType.NeverDie;

    StageScore ScoreOf(int stage, bool remaining)
    {
        var (score, sinks, stays) = (0, false, false);
        for (var s = 1; s <= stage; s++)
        {
            var data = GetStageData(s);
            score += data.blockerScore + data.parameterBlockerScore * (remaining ? data.RemainRemoteGoalCount : data.RemoteGoalCountMax);
            sinks |= data.sink;
            stays |= !data.falling && !StaysForGood;
        }
        return new(score, sinks, stays);
    }

    public override int GetMaxBlockerScore(int stage, int sinkerHeight, int nonFallingHeight)
    {
        var own = ScoreOf(stage, false);
        return BaseBlockerScore + own.Score + GetBottomCoordOffsetList().Count * ScoreOfColumn(own, sinkerHeight, nonFallingHeight);
    }

    public override int GetRemainBlockerScore()
    {
        var own = ScoreOf(CurrStage, true);
        var score = BaseBlockerScore + own.Score;
        if (!own.Sinks && !own.Stays) return score;
        foreach (var offset in GetBottomCoordOffsetList())
            score += ScoreOfColumn(own, Board.GetSinkerHeight(Coord + offset), Board.GetNonFallingHeight(Coord + offset));
        return score;
    }

    /// <summary>Returns the score for one column in which the element lies. `sinkerHeight`: number of pieces and power-ups below it, which count if
    /// it sinks. `nonFallingHeight`: number of cells below it, which count if it doesn't fall.</summary>
    static int ScoreOfColumn(StageScore own, int sinkerHeight, int nonFallingHeight) =>
        (own.Sinks ? ConstDataManager.I.Data.sinkBlockerScore * sinkerHeight : 0)
            + (own.Stays ? ConstDataManager.I.Data.nonFallingBlockerScore * nonFallingHeight : 0);

    public override int GetStageMaxGeneratorBlockerScore(int stage)
    {
        var score = 0;
        for (var s = 1; s <= stage; s++) score += GetStageData(s).generatorBlockerScore * GetStageData(s).generatorBlockerScoreWeight;
        return score;
    }

    public override int GetRemainGeneratorBlockerScore() => GetStageMaxGeneratorBlockerScore(CurrStage);

    public override float GetRemainValue()
    {
        if (StaysForGood) return 0;
        var ofStages = (float)CurrStage / StartStage;
        if (!ContainsSink()) return ofStages;
        var bottom = Board.GetBottomCoordInView(Coord).y;
        var ofWay = StartCoord.y == bottom ? 0 : (float)(Coord.y - bottom) / (StartCoord.y - bottom);
        return Math.Max(StartStage, _stageRecoverMax) < 2 ? ofWay : (ofWay + ofStages) / 2;
    }
}
