namespace Fernwick;

public abstract class AStepUpProtocol : AProtocol
{
    public class RequestParam : ARequestParam
    {
        public ContentsOpenType contentsType;
    }

    public sealed class ResponseParam : AResponseParam;

    public override bool Instantly { get; set; } = true;
    protected override bool EnableDimmer => false;

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        Change((RequestParam)request, record!, now);
        return new ResponseParam { record = record };
    }

    protected abstract void Change(RequestParam own, PlayerRecord record, DateTime now);
}

/// <summary>Updates the ladder once in each time window. It gets another colour,
/// and after too many windows without a purchase it goes one step back.</summary>
public sealed class Protocol_UpdateStepUpData : AStepUpProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.UpdateStepUpData;
    protected override bool IsDeed(ARequestParam request, AResponseParam response) => false;

    public new sealed class RequestParam : AStepUpProtocol.RequestParam
    {
        public int maxCycleAtSameIndex, maxStyleCount;
    }

    protected override void Change(AStepUpProtocol.RequestParam own, PlayerRecord record, DateTime now) =>
        UpdateStepUpInfo(record, own.contentsType, ((RequestParam)own).maxCycleAtSameIndex, ((RequestParam)own).maxStyleCount, now);

    static void UpdateStepUpInfo(PlayerRecord record, ContentsOpenType contentsType, int maxCycleAtSameIndex, int maxStyleCount, DateTime now)
    {
        if (!StepUpRules.IsStepUpInCycle(now, out var start, out var end)) return;
        if (record.GetStepUpData(contentsType) is not { } offer)
        {
            record.SetStepUpData(contentsType, 0, 1, 1, now.Ticks, 0, 0);
            return;
        }
        if (IsInWindow(offer.lastUpdatedTicks)) return;
        offer.lastUpdatedTicks = now.Ticks;
        if (IsInWindow(offer.lastCheckTicks)) return;
        offer.lastCheckTicks = now.Ticks;
        offer.currStyleID = offer.currStyleID >= maxStyleCount ? 1 : offer.currStyleID + 1;
        if (++offer.currStepCycleCount <= maxCycleAtSameIndex) return;
        (offer.currStepIndex, offer.currStepCycleCount) = (Math.Max(offer.currStepIndex - 1, 0), 1);

        bool IsInWindow(long utcTicks) => GameTimeManager.ToLocal(GameTimeManager.At(utcTicks)) is var time && start <= time && time <= end;
    }
}

/// <summary>Moves the ladder one step up without a purchase.</summary>
public sealed class Protocol_StepUp : AStepUpProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.StepUp;
    protected override void Change(RequestParam own, PlayerRecord record, DateTime now) => StepUpRules.StepUp(record, own.contentsType, now);
}

/// <summary>Notes that the player has seen the offer.</summary>
public sealed class Protocol_UpdateStepUpLastCheckTime : AStepUpProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.UpdateStepUpLastCheckTime;
    protected override bool IsDeed(ARequestParam request, AResponseParam response) => false;

    protected override void Change(RequestParam own, PlayerRecord record, DateTime now)
    {
        if (record.GetStepUpData(own.contentsType) is { } offer) offer.lastCheckTicks = now.Ticks;
    }
}
