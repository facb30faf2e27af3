namespace Fernwick;

/// <summary>An element with a letter, which counts for the player's missions.</summary>
public sealed class BE_Alphabet : BE_Common
{
    public AlphabetID AlphabetID { get; private set; }

    protected override void OnInit()
    {
        base.OnInit();
        AlphabetID = AlphabetID.None;
    }

    protected override string? SetParam(AElementParam param)
    {
        if (param is not EP_Alphabet letter) return null;
        AlphabetID = letter.alphabetID != AlphabetID.None
            ? letter.alphabetID : (AlphabetID)World.Random.Range((int)AlphabetID.A, (int)AlphabetID.Z + 1);
        UpdateView();
        return null;
    }

    public override List<ElementParamID> GetElementParamIDList() => [.. base.GetElementParamIDList() ?? [], ElementParamID.Alphabet];

    protected override void OnDie()
    {
        base.OnDie();
        Manager.MissionManager.AddDestroyedAlphabet(AlphabetID);
    }

    public override void UpdateView()
    {
        base.UpdateView();
        (View as ElementView_Alphabet)?.SetAlphabet(AlphabetID);
    }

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
