namespace Fernwick;

/// <summary>A lamp in the colour of its stage. The lamp pulses when its colour changes.</summary>
public sealed class ElementView_TableLamp : ElementView_Rotation
{
    static readonly PieceColorType[] _allColors = [PieceColorType.Red, PieceColorType.Green, PieceColorType.Blue, PieceColorType.Yellow,
        PieceColorType.Purple, PieceColorType.Orange];

    readonly List<ColorInfo> _colorInfos = [];
    readonly Sprite _lamp = null!;

    /// <summary>The colour of each stage.</summary>
    PieceColorType[] _pieceColorTypes = _allColors;

    public void SetPieceColorTypes(PieceColorType[] pieceColorTypes)
    {
        if (pieceColorTypes.Length > 0) _pieceColorTypes = pieceColorTypes;
    }

    public PieceColorType GetColorTypeForStage(int stage) =>
        (uint)(stage - 1) < (uint)_pieceColorTypes.Length ? _pieceColorTypes[stage - 1] : PieceColorType.None;

    ColorInfo? InfoOf(int stage) => _colorInfos.Find(info => info.pieceColorType == GetColorTypeForStage(stage));

    public override void SetStage(int stage, bool disabled)
    {
        base.SetStage(stage, disabled);
        Show(stage);
    }

    public override void RecoverStage(int stage)
    {
        base.RecoverStage(stage);
        Show(stage);
        _lamp.Node.Scale = new(1.12f);
        _lamp.Node.ScaleTo(1, 0.25f).Ease(Ease.OutBack);
    }

    void Show(int stage)
    {
        if (InfoOf(stage) is { } info) _lamp.Picture = info.sprite_lampshade;
    }

    /// <summary>Path of the burst effect in the lamp's colour.</summary>
    protected override string DieEffectPath => InfoOf(LastStage)?.dieEffectPath ?? "";

    public sealed class ColorInfo
    {
        public PieceColorType pieceColorType;
        public Picture sprite_lampshade = null!;
        public string dieEffectPath = "";
    }
}
