/*
 * Special base elements built on BE_Common, each overriding just the hooks in which it differs:
 * parameters, hits, covered cells, stage colours or view. BE_Alphabet and BE_EasterEgg have state
 * of their own, so each brings a snapshot class; GetSnapshotInstance creates it, FillSnapshot
 * writes it and OnSetInfo reads it back. BE_SawLog recomputes its cells from the current stage,
 * and BE_TableLamp writes the level's colours into its stage data when it is set up.
 */
namespace Fernwick;

/// Carries a letter, which counts for the player's missions.
public sealed class BE_Alphabet : BE_Common
{
    public AlphabetID AlphabetID { get; private set; }

    protected override string? SetParam(AElementParam param)
    {
        if (param is not EP_Alphabet letter) return null;
        // A letter given by the level is taken as it is; None draws one at random. The upper end
        // of the range is exclusive, hence the + 1 that lets Z come up.
        AlphabetID = letter.alphabetID != AlphabetID.None ? letter.alphabetID : (AlphabetID)World.Random.Range((int)AlphabetID.A, (int)AlphabetID.Z + 1);
        UpdateView();
        return null;
    }

    /// <summary>
    /// The base list may be null and then counts as empty.
    /// </summary>
    public override List<ElementParamID> GetElementParamIDList() => [.. base.GetElementParamIDList() ?? [], ElementParamID.Alphabet];

    protected override void OnDie(int flyingGoalGroupIndex, int flyingGoalCount, bool useRandomOffsetUnit)
    {
        base.OnDie(flyingGoalGroupIndex, flyingGoalCount, useRandomOffsetUnit);
        Manager.MissionManager.AddDestroyedAlphabet(AlphabetID);
    }

    public override void UpdateView()
    {
        base.UpdateView();
        (View as ElementView_Alphabet)?.SetAlphabet(AlphabetID);
    }

    /// <summary>
    /// Has to be the type to which FillSnapshot and OnSetInfo cast.
    /// </summary>
    protected override ASS_Element GetSnapshotInstance() => new SS_BE_Alphabet();

    protected override void FillSnapshot(ASS_Element snapshot)
    {
        base.FillSnapshot(snapshot);
        ((SS_BE_Alphabet)snapshot).alphabetID = AlphabetID;
    }

    protected override void OnSetInfo(ASS_Element snapshot)
    {
        base.OnSetInfo(snapshot);
        AlphabetID = ((SS_BE_Alphabet)snapshot).alphabetID;
    }
}

public sealed class SS_BE_Alphabet : SS_BE_Common
{
    public AlphabetID alphabetID;
}

/// Takes on the colour of the match that hit it.
public sealed class BE_EasterEgg : BE_Common
{
    /// <summary>
    /// Holds the colour of a side match from SideMatchHit until OnHit uses it up; None means that
    /// the hit came without one.
    /// </summary>
    PieceColorType _lastSideMatchHitColorType;

    protected override void OnInit()
    {
        base.OnInit();
        _lastSideMatchHitColorType = PieceColorType.None;
    }

    public override bool SideMatchHit(uint uid, int id, PieceColorType color)
    {
        // Tested before the colour is stored, so that a refused hit leaves no colour behind for a
        // later one.
        if (!CanBeHit(uid)) return false;
        _lastSideMatchHitColorType = color;
        return base.SideMatchHit(uid, id, color);
    }

    protected override bool OnHit(int stage)
    {
        if (!base.OnHit(stage)) return false;
        var color = _lastSideMatchHitColorType != PieceColorType.None ? _lastSideMatchHitColorType : GetRandomColorType();
        // Used up: without this, a later hit that brings no colour would repeat this one instead
        // of drawing at random.
        _lastSideMatchHitColorType = PieceColorType.None;
        // Fetched after the base has dealt with the hit, so the colour goes to the stage that is
        // current by then.
        GetStageData().matchHitColorType = color;
        if (!_isCrush) ShowColor();
        return true;
    }

    /// <summary>
    /// With 4 colours the index runs from 0 to 3; with none the result is None and no random number
    /// is drawn.
    /// </summary>
    PieceColorType GetRandomColorType() => Logic.GetAvailableColorCount() is > 0 and var count ? Logic.GetAvailableColorAt(World.Random.Range(0, count)) : PieceColorType.None;

    void ShowColor() => (View as ElementView_EasterEgg)?.SetColor(GetPieceColorType());

    public override void UpdateView()
    {
        base.UpdateView();
        ShowColor();
    }

    protected override ASS_Element GetSnapshotInstance() => new SS_BE_EasterEgg();

    protected override void FillSnapshot(ASS_Element snapshot)
    {
        base.FillSnapshot(snapshot);
        var own = (SS_BE_EasterEgg)snapshot;
        (own.lastSideMatchHitColorType, own.currentColorType) = (_lastSideMatchHitColorType, GetPieceColorType());
    }

    protected override void OnSetInfo(ASS_Element snapshot)
    {
        base.OnSetInfo(snapshot);
        var own = (SS_BE_EasterEgg)snapshot;
        _lastSideMatchHitColorType = own.lastSideMatchHitColorType;
        // The shown colour has no field of its own: it lives in the stage data, where OnHit puts
        // it too.
        GetStageData().matchHitColorType = own.currentColorType;
    }
}

public sealed class SS_BE_EasterEgg : SS_BE_Common
{
    public PieceColorType lastSideMatchHitColorType;
    public PieceColorType currentColorType;
}

/// A log that gets one cell shorter with each stage: it covers one cell more than it has stages.
public sealed class BE_SawLog : BE_Common
{
    public override void InitStage(int stage)
    {
        base.InitStage(stage);
        InitCoordOffsetList();
    }

    /// <summary>
    /// At stage 0 the number of stages stands in, which gives the log its full length.
    /// </summary>
    protected override List<Coord> MakeCoordOffsetList2() => MakeCoordOffsetList(CurrStage > 0 ? CurrStage : GetStageDataCount());

    /// The cells farthest from its anchor go first.
    public override List<Coord> MakeCoordOffsetList(int stage)
    {
        var offsets = MakeFootprint(Size, _additionalCoordOffsets);
        // The anchor has distance 0, so it comes first and is kept at every stage.
        offsets.Sort(static (a, b) => Coord.Distance(a, Coord.zero) - Coord.Distance(b, Coord.zero));
        // With 4 cells at stage 2, the 3 nearest stay and RemoveRange(3, 1) drops the last.
        if (offsets.Count > stage + 1) offsets.RemoveRange(stage + 1, offsets.Count - stage - 1);
        return offsets;
    }

    protected override bool OnHit(int stage)
    {
        var isHit = base.OnHit(stage);
        if (!IsDestroyed && CurrStage > 0) Shorten();
        return isHit;
    }

    /// A cell that was given to someone else meanwhile is left alone.
    void Shorten()
    {
        // Fetched ahead of the rebuild, since the loop compares old cells with new. Going from
        // stage 3 to 2, a log of 4 cells gives up the one farthest out and stays on the other 3.
        var before = GetCoordOffsetList();
        InitCoordOffsetList();
        foreach (var offset in before)
            if (!GetCoordOffsetList().Contains(offset) && Board.GetBaseElement(Coord + offset) == this) Board.RemoveBaseElementOnlyOnCoord(Coord + offset);
    }
}

/// Has one stage for each colour of the level, and changes from one to the next.
public sealed class BE_TableLamp : BE_Common
{
    public override bool IsStagePieceColorOverriddenByLevel() => true;

    protected override void OnInit()
    {
        base.OnInit();
        // The smaller number wins: 6 colours and 4 stages use the first 4 colours, while 3 colours
        // leave the fourth stage untouched and hold _stageRecoverMax at 3.
        var colors = new PieceColorType[Math.Min(Logic.GetAvailableColorCount(), GetStageDataCount())];
        for (var i = 0; i < colors.Length; i++) GetStageDataAt(i)!.matchHitColorType = colors[i] = Logic.GetAvailableColorAt(i);
        _stageRecoverMax = colors.Length;
        (View as ElementView_TableLamp)?.SetPieceColorTypes(colors);
    }
}
