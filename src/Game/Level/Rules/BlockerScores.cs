namespace Fernwick;

/// <summary>Estimates how much work is left in the level, as one number:
/// for the blockers, for their products, and for the rest of the goals.</summary>
public sealed partial class BlockerScores(InGameLogic logic) : ALevelRules(logic)
{
    /// <summary>`Sinker`: pieces and power-ups below an element, which count if it has to sink; `NonFalling`:
    /// cells below it, which count if it never falls.</summary>
    readonly record struct Heights(int Sinker, int NonFalling);

    /// <summary>A blocker that creates other elements. The blocker lies on the board, or will certainly appear there.</summary>
    readonly record struct ElementInfoForScore(AElement Element, int Stage, int GeneratorScore, Heights Heights);

    readonly List<ElementInfoForScore> _generators = [];
    int _lastRemainGoal;

    /// <summary>Time of the last move that brought the level forward, in seconds of the world's clock.</summary>
    public double LastWorthInputTime { get; private set; }

    public void InitBlockerScore()
    {
        var score = CalcRemainBlockerScore();
        _lastRemainGoal = Goals.GetRemainGoalTotal();
        LastWorthInputTime = World.Clock.Now;
        Goals.SetStartBlockerScore(score);
        Goals.SetRemainBlockerScore(score);
        Goals.SetRemainBlockerScorePowerUpAdjusted(GetBlockerScorePowerUpAdjusted(score));
    }

    public void UpdateRemainBlockerScore()
    {
        var score = CalcRemainBlockerScore();
        // Pieces don't change the score, but collecting those of a goal brings the level forward too.
        var goals = Goals.GetRemainGoalTotal();
        if (score < Goals.RemainBlockerScore || goals < _lastRemainGoal) LastWorthInputTime = World.Clock.Now;
        _lastRemainGoal = goals;
        Goals.SetRemainBlockerScore(score);
        Goals.SetRemainBlockerScorePowerUpAdjusted(GetBlockerScorePowerUpAdjusted(score));
    }

    /// <summary>Returns the score minus what the player already has: power-ups on the board, and points on the gauge of the skill.</summary>
    public int GetBlockerScorePowerUpAdjusted(int score)
    {
        score -= GetPowerUpScoreOnBoard() * Goals.StartMoveCount / (Goals.StartMoveCount + 1);
        if (Manager.SkillManager.Skill is { } skill)
            score -= skill.CurrSkillPoint * ConstDataManager.I.Data.skillGaugeWeightPermyriadForDynamicDifficulty / Numbers.Permyriad;
        return Math.Max(0, score);
    }

    // ---- the sum

    public int CalcRemainBlockerScore()
    {
        var goals = Goals.GetGoalInfoListClone();
        _generators.Clear();
        var score = 0;
        foreach (var element in Board.Elements) if (element.IsBlocker()) score += ScoreOnBoard(element, goals);
        foreach (var queue in Board.ReservedSpawns.Values) foreach (var spawn in queue) score += ScoreReserved(spawn, goals);
        foreach (var goal in goals) if (goal.remainingCount > 0 || goal.goalType != GoalType.Count) score += ScoreGoal(goal);

        var weights = Manager.ConstData.blockerScorePieceColorPermyriadWeights;
        var colors = Logic.Spawner.GetAvailableColorCount() - 1;
        return (uint)colors < (uint)weights.Length ? (int)((long)weights[colors] * score / Numbers.Permyriad) : score;
    }

    int ScoreOnBoard(AElement element, List<GoalInfo> goals)
    {
        TakeGuaranteed(element, goals);
        var score = element.GetRemainBlockerScore();
        var leavesCovers = element is CE_Common { Cover2Type: Cover2Type.CanUse };
        if (element.GenerateElementInfoList.Count == 0 && !leavesCovers) return score;

        var heights = new Heights(Board.GetSinkerHeight(element.Coord, element.GetCoordOffsetList()), Board.GetNonFallingHeight(element.Coord));
        _generators.Add(new(element, element.GetStage(), element.GetRemainGeneratorBlockerScore(), heights));
        score += ScoreOfChoices(element, heights);
        if (leavesCovers) foreach (var (id, below) in ((CE_Common)element).GenerateCover2InfoDict.Values)
            score += ScoreToCome(id, below, heights, heights, goals);
        return score;
    }

    /// <summary>Scores an element that waits above the board. The element counts with the full height of the board, its products with the height of
    /// the cell where the element lands.</summary>
    int ScoreReserved(ReservedSpawnData spawn, List<GoalInfo> goals)
    {
        if (spawn.beID == ElementIDs.PieceRandom) return 0;
        var landing = Board.GetCell(spawn.spawnStartCoord)?.ReceiverCoord ?? spawn.spawnStartCoord;
        return ScoreToCome(spawn.beID, spawn.beStage, FullHeights, new(Board.GetSinkerHeight(landing), Board.GetNonFallingHeight(landing)), goals);
    }

    Heights FullHeights => new(Board.MaxHeight, Board.MaxHeight);

    int ScoreToCome(int id, int stage, Heights heights, Heights heightsOfProducts, List<GoalInfo> goals)
    {
        if (id is 0 or ElementIDs.NoCover || ElementResManager.GetElementResource(id) is not { } template || !template.IsBlocker()) return 0;
        if (template.GenerateElementInfoList.Count > 0)
            _generators.Add(new(template, stage, template.GetStageMaxGeneratorBlockerScore(stage), heightsOfProducts));
        TakeGuaranteed(template, goals);
        return ScoreNew(template, stage, heights);
    }

    static int ScoreNew(AElement template, int stage, Heights heights) =>
        template.GetMaxBlockerScore(stage, heights.Sinker, heights.NonFalling) + ScoreOfChoices(template, heights);

    /// <summary>Returns the average score of the elements that this one may turn into.</summary>
    static int ScoreOfChoices(AElement element, Heights heights) => element.GetRandomGenerateElementInfoListRecursive().Count == 0
        ? 0 : element.CalcAvgRandomGenerateBlockerScore(heights.Sinker, heights.NonFalling);

    /// <summary>Subtracts what the player gets for the goals anyway by clearing this element.</summary>
    static void TakeGuaranteed(AElement element, List<GoalInfo> goals)
    {
        foreach (var id in element.offspringData.guaranteedGoals)
            if (goals.GetGoalInfo(id) is { } goal) goal.remainingCount = Math.Max(0, goal.remainingCount - element.GetMaxGoalCount());
    }

    int ScoreGoal(GoalInfo goal)
    {
        var height = Board.MaxHeight;
        if (ElementIDs.IsPieceID(goal.ID))
            return goal.remainingCount * (ElementResManager.GetElementResource(goal.ID)?.GetMaxBlockerScore(1, height, height) ?? 0);

        // `matches`: number of products that count for this goal. `endless`: number of such products that a blocker can make without end.
        var (matches, endless, remainSum, generateSum) = (0, 0, 0, 0);
        foreach (var blocker in _generators)
        {
            if (blocker.Element.IsDisabled()) continue;
            foreach (var product in blocker.Element.MakeStageGenerateElementInfoListRecursively(blocker.Stage))
            {
                if (product.ID != goal.ID && InGameGoalManager.GetGroupGoalID(product.ID) != goal.ID) continue;
                matches++;
                if (blocker.Element.DieType is not (DieType.Normal or DieType.DieAfterAllGroupReadyDie or DieType.DieAfterConnectedGroupReadyDie))
                    endless++;
                remainSum += blocker.GeneratorScore;
                if (ElementResManager.GetElementResource(product.ID) is { } template)
                    generateSum += product.count * ScoreNew(template, product.stage, blocker.Heights);
                else LogMissing("generate", product.ID);
            }
        }
        if (endless > 0) return goal.remainingCount * (remainSum / endless / endless + generateSum / endless);
        if (matches > 0 && goal.goalType == GoalType.AllInView) return 0;
        var left = goal.remainingCount - matches;
        return left < 1 ? 0 : left * ScoreOfSpawns(goal, left);
    }

    int ScoreOfSpawns(GoalInfo goal, int left)
    {
        var (count, sum) = (0, 0);
        foreach (var info in Logic.Spawner.SpawnInfos)
        {
            if (ElementResManager.GetElementResource(info.ID) is not { } template)
            {
                LogMissing("spawn", info.ID);
                continue;
            }
            if (!template.offspringData.guaranteedGoals.Contains(goal.ID)) continue;
            count++;
            sum += ScoreNew(template, info.stage, FullHeights);
        }
        if (count > 0) return sum / count;
        if (goal.goalType != GoalType.AllInView && !ElementIDs.IsPowerUpID(goal.ID))
            Log.Error("Level",
                $"Not found element for goal. FileLevelGroup : {Manager.StartInfo.fileLevelGroupID}, FileLevel : {Manager.StartInfo.fileLevelID}, "
                    + $"GoalID : {goal.ID}, Count : {left}");
        return 0;
    }

    /// <summary>Logs that there is no template for this ID. The element is then missing in the score.</summary>
    void LogMissing(string purpose, int id) => Log.Error("Level",
        $"Not found element for {purpose}. LevelGroup : {Manager.StartInfo.fileLevelGroupID}, Level : {Manager.StartInfo.fileLevelID}, ID : {id}");
}
