namespace Fernwick;

/// <summary>Elements that this one may turn into when it dies.</summary>
public partial class BE_Common
{
    protected BaseElementGenerateData[] _randomChangeDatasWhenDie = [];
    protected HitColorInfluenceGenerateType _hitColorInfluenceGenerateTypeForRandomChange;
    readonly List<BaseElementGenerateData> _randomChangeDataListWhenDie = [];

    /// <summary>Lists the elements that this one may turn into. Leaves out elements with colours that the level doesn't have.</summary>
    void InitRandomChangeDataListWhenDie()
    {
        _randomChangeDataListWhenDie.Clear();
        foreach (var data in _randomChangeDatasWhenDie)
        {
            var colors = ElementResManager.GetElementResource(data.ID)?.offspringData.definiteColorTypes;
            if (colors is { Length: > 0 } && Array.TrueForAll(colors, color => color == PieceColorType.None || Rules.IsAvailableColorType(color)))
                _randomChangeDataListWhenDie.Add(data);
        }
    }

    public override bool GetChangeElementID(out int elementID, out int elementStage, out ElementRandomGenerateType type)
    {
        if (Draw() is not { } data) return base.GetChangeElementID(out elementID, out elementStage, out type);
        (elementID, elementStage, type) = (data.ID, data.stage, data.generateType);
        return true;
    }

    BaseElementGenerateData? Draw()
    {
        var usable = _randomChangeDataListWhenDie;
        if (LastHitPieceColorType != PieceColorType.None && _hitColorInfluenceGenerateTypeForRandomChange != HitColorInfluenceGenerateType.None)
            usable = usable.FindAll(FitsLastHit);
        if (usable.Count <= 1) return usable.Count == 0 ? null : usable[0];

        var total = usable.Sum(static data => data.chance);
        var value = World.Random.Range(0, total);
        var rest = value;
        foreach (var data in usable)
        {
            if (rest < data.chance) return data;
            rest -= data.chance;
        }
        Log.Error("Board", $"Invalid random chance. TotalChance : {total}, RandomValue : {value}");
        return usable[World.Random.Range(0, usable.Count)];
    }

    bool FitsLastHit(BaseElementGenerateData data)
    {
        if (ElementResManager.GetElementResource(data.ID) is not { } element) return true;
        var isHitColor = element.GetPieceColorType() == LastHitPieceColorType;
        return isHitColor == (_hitColorInfluenceGenerateTypeForRandomChange == HitColorInfluenceGenerateType.OnlyHitColor);
    }

    protected override AElement? ChangeElement(Actor hitter)
    {
        if (!_isCrush) return base.ChangeElement(hitter);
        if (CrushGenerateType == CrushGenerateType.None) return null;
        var element = base.ChangeElement(hitter);
        if (CrushGenerateType == CrushGenerateType.GenerateAndCrush) element?.Crush(hitter, _crushPowerUpType, out _);
        return element;
    }
}
