namespace Fernwick;

/// What a level has for missions: how often everything was done, and how much that counts. A mission that takes an amount leaves
/// nothing of it to the next one.
public sealed partial class Protocol_EndInGame
{
    /// What multiplies the progress of an attempt.
    public sealed class MissionInnerDataParam
    {
        public DisplayDifficultyType displayDifficultyType;
        public int hotTimeMultiply = 1, levelDifficultyRewardRate = 1;

        /// With this win, and before this attempt.
        public int pureWinStreakCount, loseStreakCount;

        // Basic missions have rates of their own, and count the moves that are left.
        public int missionCountMultiply = 1, weightedRemainingMoveCount;

        public int GetPreMultiply() => missionCountMultiply;
        public int GetPostMultiply() => hotTimeMultiply * levelDifficultyRewardRate;
        public int GetAdd() => weightedRemainingMoveCount;
        public MissionInnerDataParam Clone() => (MissionInnerDataParam)MemberwiseClone();
    }

    public class ConsumedMissionParam
    {
        public bool markedAsContinuouslyClear;
        public int remainingMoveCount, clearCountAtFirstTry, clearCount;
        public int remainingMoveCount_weighted, clearCountAtFirstTry_weighted, clearCount_weighted;
        public readonly Dictionary<int, int> destroyedElementDict = [], destroyedElementByPowerUpDict = [], generatedPowerUpDict = [];
        public readonly Dictionary<int, int> destroyedElementDict_weighted = [], destroyedElementByPowerUpDict_weighted = [],
            generatedPowerUpDict_weighted = [];

        public void SetConsumedMissionParam(MissionInnerDataParam inner, RequestParam level)
        {
            if (level.success)
            {
                (clearCount, clearCount_weighted) = (1, WeighClear(inner));
                if (inner.loseStreakCount < 1) (clearCountAtFirstTry, clearCountAtFirstTry_weighted) = (1, clearCount_weighted);
            }
            remainingMoveCount = level.remainingMoveCount;
            remainingMoveCount_weighted = WeighMoves(inner, remainingMoveCount);
            Fill(inner, destroyedElementDict, destroyedElementDict_weighted, level.destroyedElementIDs, level.destroyedElementCounts);
            Fill(inner, destroyedElementByPowerUpDict, destroyedElementByPowerUpDict_weighted, level.destroyedElementByPowerUpIDs,
                level.destroyedElementByPowerUpCounts);
            Fill(inner, generatedPowerUpDict, generatedPowerUpDict_weighted, level.generatedPowerUpIDs, level.generatedPowerUpCounts);
        }

        void Fill(MissionInnerDataParam inner, Dictionary<int, int> counts, Dictionary<int, int> weighted, int[]? ids, int[]? idCounts)
        {
            for (var i = 0; i < Math.Min(ids?.Length ?? 0, idCounts?.Length ?? 0); i++) Set(inner, counts, weighted, ids![i], idCounts![i]);
        }

        protected void Set(MissionInnerDataParam inner, Dictionary<int, int> counts, Dictionary<int, int> weighted, int id, int count)
        {
            counts[id] = count;
            weighted[id] = WeighElements(inner, id, count, ReferenceEquals(counts, generatedPowerUpDict));
        }

        protected virtual int WeighClear(MissionInnerDataParam inner) => inner.GetPostMultiply() * inner.GetPreMultiply();
        protected virtual int WeighMoves(MissionInnerDataParam inner, int count) => Weigh(inner, count);
        protected virtual int WeighElements(MissionInnerDataParam inner, int id, int count, bool isGenerated) => Weigh(inner, count);
        protected static int Weigh(MissionInnerDataParam inner, int count) =>
            count * Math.Max(inner.GetPreMultiply(), 1) * Math.Max(inner.GetPostMultiply(), 1);
    }

    /// Moves that are left count for every target of a basic mission, even for one that the level didn't have.
    public sealed class ConsumedBasicMissionParam : ConsumedMissionParam
    {
        bool hasLine;

        public void AddTargets(MissionInnerDataParam inner, int[] elementIDs)
        {
            foreach (var id in elementIDs)
            {
                if (ElementIDs.IsPowerUpID(id)) AddTarget(generatedPowerUpDict, generatedPowerUpDict_weighted);
                else
                {
                    AddTarget(destroyedElementDict, destroyedElementDict_weighted);
                    AddTarget(destroyedElementByPowerUpDict, destroyedElementByPowerUpDict_weighted);
                }

                void AddTarget(Dictionary<int, int> counts, Dictionary<int, int> weighted)
                {
                    if (!counts.ContainsKey(id)) Set(inner, counts, weighted, id, 0);
                }
            }
        }

        protected override int WeighClear(MissionInnerDataParam inner) => inner.GetPostMultiply() * (inner.GetPreMultiply() + inner.GetAdd());
        protected override int WeighMoves(MissionInnerDataParam inner, int count) => Weigh(inner, count) + MovesOf(inner);

        /// The two directions of a line are one target.
        protected override int WeighElements(MissionInnerDataParam inner, int id, int count, bool isGenerated)
        {
            var isSecondLine = isGenerated && ElementIDs.IsPowerUpID_Line(id) && hasLine;
            hasLine |= isGenerated && ElementIDs.IsPowerUpID_Line(id);
            return Weigh(inner, count) + (isSecondLine ? 0 : MovesOf(inner));
        }

        static int MovesOf(MissionInnerDataParam inner) => inner.GetAdd() * Math.Max(inner.GetPostMultiply(), 1);
    }
}
