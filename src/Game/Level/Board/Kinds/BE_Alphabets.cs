namespace Fernwick;

/// <summary>A box with a random letter for each of its colours. The letters are sorted by the alphabet.</summary>
public sealed class BE_Alphabets : BE_SubStages
{
    readonly List<AlphabetID> _remainAlphabetIDList = [];

    protected override void OnInit()
    {
        base.OnInit();
        _remainAlphabetIDList.Clear();
        for (var letter = AlphabetID.A; letter <= AlphabetID.Z; letter++) _remainAlphabetIDList.Add(letter);
        while (_remainAlphabetIDList.Count > _remainColorTypeList.Count)
            _remainAlphabetIDList.RemoveAt(World.Random.Range(0, _remainAlphabetIDList.Count));
    }

    protected override void OnRemovedAt(int index) => _remainAlphabetIDList.RemoveAt(index);

    public override void UpdateView()
    {
        base.UpdateView();
        (View as ElementView_Alphabets)?.SetAlphabets(_remainAlphabetIDList);
    }

    protected override ASS_Element GetSnapshotInstance() => new SS_BE_Alphabets();

    protected override void FillSnapshot(ASS_Element snapshot)
    {
        base.FillSnapshot(snapshot);
        ((SS_BE_Alphabets)snapshot).remainAlphabetIDList = [.. _remainAlphabetIDList];
    }

    protected override void OnSetInfo(ASS_Element snapshot)
    {
        base.OnSetInfo(snapshot);
        _remainAlphabetIDList.Clear();
        _remainAlphabetIDList.AddRange(((SS_BE_Alphabets)snapshot).remainAlphabetIDList);
    }
}

public sealed class SS_BE_Alphabets : SS_BE_SubStages
{
    public List<AlphabetID> remainAlphabetIDList = [];
}
