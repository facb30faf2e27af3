namespace Fernwick;

/// What a level has brought for missions: as it was, and as it counts. Each mission of a row takes its part away.
public sealed partial class Protocol_EndInGame
{
    /// What multiplies the amounts of a level.
    public sealed class MissionInnerDataParam
    {
        public DisplayDifficultyType displayDifficultyType;
        public int hotTimeMultiply = 1, levelDifficultyRewardRate = 1;

        /// Of the level's category: wins in a row with this one, losses before it.
        public int pureWinStreakCount, loseStreakCount;
        public int missionCountMultiply = 1;

        /// What the moves left add to each target of a basic mission.
        public int weightedRemainingMoveCount;

        public int GetPreMultiply() => missionCountMultiply;
        public int GetPostMultiply() => hotTimeMultiply * levelDifficultyRewardRate;
        public int GetAdd() => weightedRemainingMoveCount;
        public MissionInnerDataParam Clone() => (MissionInnerDataParam)MemberwiseClone();
    }

    public class ConsumedMissionParam
    {
        public bool success, markedAsContinuouslyClear;
        public int remainingMoveCount, clearCountAtFirstTry, clearCount;
        public Dictionary<int, int> destroyedElementDict = [], destroyedElementByPowerUpDict = [], generatedPowerUpDict = [];
        public int remainingMoveCount_weighted, clearCountAtFirstTry_weighted, clearCount_weighted;
        public Dictionary<int, int> destroyedElementDict_weighted = [], destroyedElementByPowerUpDict_weighted = [], generatedPowerUpDict_weighted = [];

        public void SetConsumedMissionParam(MissionInnerDataParam inner, RequestParam request)
        {
            (success, remainingMoveCount) = (request.success, request.remainingMoveCount);
            if (success)
            {
                (clearCount, clearCount_weighted) = (1, WeighClear(inner));
                if (inner.loseStreakCount < 1) (clearCountAtFirstTry, clearCountAtFirstTry_weighted) = (1, clearCount_weighted);
            }
            remainingMoveCount_weighted = Weigh(inner, remainingMoveCount, isFirst: true);
            Fill(destroyedElementDict, destroyedElementDict_weighted, request.destroyedElementIDs, request.destroyedElementCounts, inner);
            Fill(destroyedElementByPowerUpDict, destroyedElementByPowerUpDict_weighted, request.destroyedElementByPowerUpIDs, request.destroyedElementByPowerUpCounts, inner);
            Fill(generatedPowerUpDict, generatedPowerUpDict_weighted, request.generatedPowerUpIDs, request.generatedPowerUpCounts, inner);
        }

        /// Both kinds of line power-ups are one target: what is added to a target counts for the first of them only.
        void Fill(Dictionary<int, int> counts, Dictionary<int, int> weighted, int[]? ids, int[]? amounts, MissionInnerDataParam inner)
        {
            var hasLine = false;
            for (var i = 0; i < Math.Min(ids?.Length ?? 0, amounts?.Length ?? 0); i++)
            {
                var isLine = counts == generatedPowerUpDict && Common.IsPowerUpID_Line(ids![i]);
                (counts[ids![i]], weighted[ids[i]]) = (amounts![i], Weigh(inner, amounts[i], isFirst: !isLine || !hasLine));
                hasLine |= isLine;
            }
        }

        protected virtual int WeighClear(MissionInnerDataParam inner) => inner.GetPostMultiply() * inner.GetPreMultiply();
        protected virtual int Weigh(MissionInnerDataParam inner, int count, bool isFirst) => count * Math.Max(1, inner.GetPreMultiply()) * Math.Max(1, inner.GetPostMultiply());
    }

    /// For basic missions, to which the moves left count too.
    public sealed class ConsumedBasicMissionParam : ConsumedMissionParam
    {
        protected override int WeighClear(MissionInnerDataParam inner) => inner.GetPostMultiply() * (inner.GetPreMultiply() + inner.GetAdd());

        protected override int Weigh(MissionInnerDataParam inner, int count, bool isFirst) =>
            (count * Math.Max(1, inner.GetPreMultiply()) + (isFirst ? inner.GetAdd() : 0)) * Math.Max(1, inner.GetPostMultiply());
    }
}
