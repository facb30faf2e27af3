using System.Text;

namespace Fernwick;

/// <summary>Targets for a level whose difficulty changes during play: for each number of moves left, the blocker score that should be left.</summary>
public sealed class NormalizedDynamicDifficultyData
{
    const string GraphPath = "Misc/DynamicDifficultyGraphData";

    readonly List<MoveData> _moves = [];

    public readonly record struct MoveData(int remainMove, int blockerScore, int thresholdUp, int thresholdDown);

    /// <summary>One entry for each number of moves left, from all moves down to 0.</summary>
    public IReadOnlyList<MoveData> Moves => _moves;

    public MoveData? GetMoveData(int remainMove)
    {
        foreach (var move in _moves) if (move.remainMove == remainMove) return move;
        return null;
    }

    /// <summary>Returns null if the row or its curve is missing.</summary>
    public static NormalizedDynamicDifficultyData? CreateInstance(int maxMove, int maxBlockerScore, int dynamicDifficultyID)
    {
        if (DataManager.I.GetDynamicDifficultyData(dynamicDifficultyID) is not { } row)
            return Missing($"No DynamicDifficultyData. DynamicDifficultyID : {dynamicDifficultyID}");
        if (Resources.Current.Load<DynamicDifficultyGraphData>(GraphPath) is not { } graph)
            return Missing($"No DynamicDifficultyGraphData. DynamicDifficultyID : {dynamicDifficultyID}");
        if (graph.GetCurveData(row.curveID) is not { } curve)
            return Missing($"No CurveData. DynamicDifficultyID : {dynamicDifficultyID}, CurveID : {row.curveID}");

        var constants = ConstDataManager.I.Data;
        var up = constants.dynamicDifficultyTargetDiffThresholdPermyriadUp * maxBlockerScore / Numbers.Permyriad;
        var down = constants.dynamicDifficultyTargetDiffThresholdPermyriadDown * maxBlockerScore / Numbers.Permyriad;
        var data = new NormalizedDynamicDifficultyData();
        for (var move = 0; move <= maxMove; move++)
        {
            var time = maxMove == 0 ? 0 : (float)move / maxMove;
            if (row.endValueType == DynamicDifficultyEndValueType.Move) time /= 1 - row.endValue;
            var part = curve.curve.At(time);
            if (row.endValueType == DynamicDifficultyEndValueType.BlockerScore) part = (1 - row.endValue) * part + row.endValue;
            var score = Math.Max(0, Truncate(part * maxBlockerScore));
            data._moves.Add(new(maxMove - move, score, score + up, score - down));
        }
        Log.Info("Level", $"{data}");
        return data;
    }

    /// <summary>Returns the value without its fraction, or the lowest int for a value that no int can hold.</summary>
    internal static int Truncate(float value) => value is >= int.MinValue and < -(float)int.MinValue ? (int)value : int.MinValue;

    static NormalizedDynamicDifficultyData? Missing(string message)
    {
        Log.Error("Level", message);
        return null;
    }

    public override string ToString()
    {
        var text = new StringBuilder($"{nameof(NormalizedDynamicDifficultyData)}\n");
        foreach (var move in _moves) text.Append($"{move.remainMove} : {move.blockerScore}\n");
        return text.ToString();
    }
}
