namespace Fernwick;

/// How far the player has come in an offer that gets better step by step.
public sealed class StepUpData
{
    [FireStoreField(1)] public ContentsOpenType contentsType;
    [FireStoreField(2)] public int currStepIndex;
    [FireStoreField(3)] public int currStepCycleCount;
    [FireStoreField(4)] public int currStyleID;
    [FireStoreField(5)] public long lastCheckTimeTicks;
    [FireStoreField(6)] public long lastUpdatedTimeTicks;
    [FireStoreField(7)] public long lastPurchasedTimeTicks;

    public StepUpData Clone() => (StepUpData)MemberwiseClone();
}
