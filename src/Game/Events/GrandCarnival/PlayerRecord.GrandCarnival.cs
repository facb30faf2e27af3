namespace Fernwick;

public sealed partial class PlayerRecord
{
    public sealed partial class OtherRunsData
    {
        [Field(0)] public GrandCarnivalPlayData? carnival;
    }
}

public sealed partial class PlayerNotes
{
    public uint showRefreshGrandCarnivalUID;

    /// <summary>True once the guide has opened by itself.</summary>
    public bool hasSeenGrandCarnivalGuide;

    /// <summary>True if the player had won some levels of the last wagons, but not all, when these left.</summary>
    public bool hasLeftGrandCarnival;

    public void NoteNewGrandCarnival(uint uid, bool hasLeft) => (showRefreshGrandCarnivalUID, hasLeftGrandCarnival) = (uid, hasLeft);

    public bool ShowRefreshGrandCarnival(uint uid) => uid == showRefreshGrandCarnivalUID;
    public void ResetShowRefreshGrandCarnival() => showRefreshGrandCarnivalUID = 0;
}
