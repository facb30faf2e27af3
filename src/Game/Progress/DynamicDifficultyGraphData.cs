namespace Fernwick;

/// Curves that tell how the work of a level should shrink with its moves, authored in content/Misc/DynamicDifficultyGraphData.xml.
public sealed class DynamicDifficultyGraphData
{
    public CurveData[] curveDatas = [];

    public sealed class CurveData
    {
        public int ID;
        public Curve curve = DynamicDifficultyGraphData.DEFAULT_CURVE;
    }

    public CurveData? GetCurveData(int curveID) => Array.Find(curveDatas, data => data.ID == curveID);

    public static readonly Curve DEFAULT_CURVE = Curve.Parse("0 0, 1 1 Linear");
}
