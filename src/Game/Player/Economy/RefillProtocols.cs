namespace Fernwick;

public abstract class ARefillProtocol : AProtocol
{
    public sealed class RequestParam : ARequestParam
    {
        public int refillCount;
    }

    public sealed class ResponseParam : AResponseParam
    {
        public int consumed, refilledCount;

        // What the shop must bring.
        public CurrencyType notEnoughCurrencyType;
        public int notEnoughCurrencyValue;
    }

    protected abstract ProtocolErrorCode FullCode { get; }
    protected abstract bool IsFull(PlayerRecord record);

    /// None when so many are not for sale.
    protected abstract int? FindPrice(int count);
    protected abstract void Add(PlayerRecord record, int count);

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        var count = ((RequestParam)request).refillCount;
        if (IsFull(record!)) return new ResponseParam { errorCode = FullCode };
        if (FindPrice(count) is not { } price)
        {
            Log.Error("Protocol", $"invalid refill count:{count}");
            return new ResponseParam { errorCode = FullCode };
        }
        if (record!.NotEnoughCoin(price))
            return new ResponseParam { errorCode = ProtocolErrorCode.NotEnoughGold, notEnoughCurrencyType = CurrencyType.Coin,
                notEnoughCurrencyValue = price };
        Add(record, count);
        if (price > 0) record.ConsumeCoin(price);
        return new ResponseParam { record = record, consumed = price, refilledCount = count };
    }
}

/// Lives for coins.
public sealed class Protocol_RefillHeart : ARefillProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.RefillHeart;
    protected override ProtocolErrorCode FullCode => ProtocolErrorCode.FullHeart;
    protected override bool IsFull(PlayerRecord record) => record.GetLife() >= RefillRules.GetHeartMax(record);
    protected override int? FindPrice(int count) => DataManager.I.GetHeartRefillData(count)?.price;
    protected override void Add(PlayerRecord record, int count) => record.AddLife_Rewarded(count);
}

/// Tickets for coins.
public sealed class Protocol_RefillTicket : ARefillProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.RefillTicket;
    protected override ProtocolErrorCode FullCode => ProtocolErrorCode.FullTicket;
    protected override bool IsFull(PlayerRecord record) => record.GetTicket() >= RefillRules.GetTicketMax(record);
    protected override int? FindPrice(int count) => DataManager.I.GetTicketRefillData(count)?.price;
    protected override void Add(PlayerRecord record, int count) => record.AddTicket_Rewarded(count);
}

public abstract class AConsumeSurplusProtocol : AProtocol
{
    public sealed class RequestParam : ARequestParam
    {
        /// Each names one by the time when it was kept.
        public List<long> addedTimeTickList = [];
    }

    public sealed class ResponseParam : AResponseParam
    {
        public List<long> usedTimeTickList = [];
        public int addedCount;
    }

    protected abstract ProtocolErrorCode FullCode { get; }
    protected abstract ProtocolErrorCode NotFoundCode { get; }
    protected abstract bool IsFull(PlayerRecord record);
    protected abstract bool Remove(PlayerRecord record, long addedTimeTicks);
    protected abstract void Add(PlayerRecord record);

    /// As many as there is room for.
    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        if (IsFull(record!)) return new ResponseParam { errorCode = FullCode };
        var response = new ResponseParam { record = record };
        foreach (var ticks in ((RequestParam)request).addedTimeTickList)
        {
            if (IsFull(record!)) response.errorCode = FullCode;
            else if (ticks < 0 || !Remove(record!, ticks)) response.errorCode = NotFoundCode;
            if (response.errorCode != ProtocolErrorCode.Success) break;
            Add(record!);
            response.addedCount++;
            response.usedTimeTickList.Add(ticks);
        }
        return response;
    }
}

/// Lives that had no room come back.
public sealed class Protocol_ConsumeSurplusHeart : AConsumeSurplusProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.ConsumeSurplusHeart;
    protected override ProtocolErrorCode FullCode => ProtocolErrorCode.FullHeart;
    protected override ProtocolErrorCode NotFoundCode => ProtocolErrorCode.NotFoundSurplusHeart;
    protected override bool IsFull(PlayerRecord record) => record.GetLife() >= RefillRules.GetHeartMax(record);
    protected override bool Remove(PlayerRecord record, long addedTimeTicks) => record.RemoveSurplusHeartData(addedTimeTicks);
    protected override void Add(PlayerRecord record) => record.AddLife_Rewarded(1);
}

/// Tickets that had no room come back.
public sealed class Protocol_ConsumeSurplusTicket : AConsumeSurplusProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.ConsumeSurplusTicket;
    protected override ProtocolErrorCode FullCode => ProtocolErrorCode.FullTicket;
    protected override ProtocolErrorCode NotFoundCode => ProtocolErrorCode.NotFoundSurplusTicket;
    protected override bool IsFull(PlayerRecord record) => record.GetTicket() >= RefillRules.GetTicketMax(record);
    protected override bool Remove(PlayerRecord record, long addedTimeTicks) => record.RemoveSurplusTicketData(addedTimeTicks);
    protected override void Add(PlayerRecord record) => record.AddTicket_Rewarded(1);
}
