namespace Fernwick;

/// <summary>A lamp with one stage for each colour of the level. The lamp changes from one colour to the next.</summary>
public sealed class BE_TableLamp : BE_Common
{
    protected override void OnInit()
    {
        base.OnInit();
        var colors = new PieceColorType[Math.Min(Rules.GetAvailableColorCount(), GetStageDataCount())];
        if (colors.Length < Rules.GetAvailableColorCount()) Log.Error("Board", $"No stage data at index {colors.Length}");
        for (var i = 0; i < colors.Length; i++) GetStageDataAt(i)!.matchHitColorType = colors[i] = Rules.GetAvailableColorAt(i);
        _stageRecoverMax = colors.Length;
        (View as ElementView_TableLamp)?.SetPieceColorTypes(colors);
    }
}
