namespace Fernwick;

/// An event of a season: a row of missions, or a frame that fills deal by deal. A frame has no missions, and so none of what is asked about them.
public abstract class AContentEvent<TMission> where TMission : ServerUserData.MissionData
{
    [FireStoreField(0)] public long startTick;
    [FireStoreField(1)] public ContentsOpenType contentsOpenType;
    [FireStoreField(2)] public ContentEventState state;

    /// The number of the current mission, from 1.
    [FireStoreField(3)] public int currentSequence;
    [FireStoreField(5)] public int currentObjectiveCount;
    [FireStoreField(6)] public bool isFinalRewarded;
    [FireStoreField(10)] public List<int> frameDealOrderList = [];
    [FireStoreField(11)] public int ID;

    private protected abstract List<TMission> Missions { get; }
    private protected bool IsFrameDeal => DataManager.I.GetContentsEventData(GetID()) is { IsFrameDeal: true };
    private protected TMission? CurrentMission => IsFrameDeal ? null : Missions.ElementAtOrDefault(currentSequence - 1);

    public virtual int GetID() => ID;
    public bool IsLastMission() => !IsFrameDeal && Missions.Count > 0 && currentSequence == Missions.Count;
    public bool IsReadyToStart() => state == ContentEventState.None && (currentSequence == 0 || DataManager.I.GetContentsEventData(GetID()) is not { IsFrameDeal: false });
}
