namespace Fernwick;

/// <summary>Curves that say how the blockers of a level should get fewer while its moves are used up. Authored in
/// content/Misc/DynamicDifficultyGraphData.xml.</summary>
public sealed class DynamicDifficultyGraphData
{
    public CurveData[] curveDatas = [];

    public sealed class CurveData
    {
        public int ID;
        public Curve curve = DynamicDifficultyGraphData.DefaultCurve;
    }

    public CurveData? GetCurveData(int curveID) => Array.Find(curveDatas, data => data.ID == curveID);

    public static readonly Curve DefaultCurve = Curve.Parse("0 0, 1 1 Linear");
}
