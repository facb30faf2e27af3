namespace Fernwick;

/// <summary>The player's progress in an offer that gets better step by step.</summary>
public sealed class StepUpData
{
    [Field(1)] public ContentsOpenType contentsType;
    [Field(2)] public int currStepIndex;
    [Field(3)] public int currStepCycleCount;
    [Field(4)] public int currStyleID;
    [Field(5)] public long lastCheckTicks;
    [Field(6)] public long lastUpdatedTicks;
    [Field(7)] public long lastPurchasedTicks;
}
