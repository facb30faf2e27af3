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

        // `notEnoughCurrencyType`: currency that the player has too little of. `notEnoughCurrencyValue`: the price.
        public CurrencyType notEnoughCurrencyType;
        public int notEnoughCurrencyValue;
    }

    protected abstract LevelFare Fare { get; }

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        var count = ((RequestParam)request).refillCount;
        if (Fare.IsFull(record!)) return new ResponseParam { errorCode = Fare.FullCode };
        if (Fare.FindPrice(count) is not { } price)
        {
            Log.Error("Protocol", $"invalid refill count:{count}");
            return new ResponseParam { errorCode = Fare.FullCode };
        }
        if (record!.NotEnoughCoin(price))
            return new ResponseParam { errorCode = ProtocolErrorCode.NotEnoughGold, notEnoughCurrencyType = CurrencyType.Coin,
                notEnoughCurrencyValue = price };
        Fare.Add(record, count);
        if (price > 0) record.ConsumeCoin(price);
        return new ResponseParam { record = record, consumed = price, refilledCount = count };
    }
}

/// <summary>Sells lives for coins.</summary>
public sealed class Protocol_RefillHeart : ARefillProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.RefillHeart;
    protected override LevelFare Fare => LevelFare.Life;
}

/// <summary>Sells tickets for coins.</summary>
public sealed class Protocol_RefillTicket : ARefillProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.RefillTicket;
    protected override LevelFare Fare => LevelFare.Ticket;
}

public abstract class AConsumeSurplusProtocol : AProtocol
{
    public sealed class RequestParam : ARequestParam
    {
        /// <summary>The letters to open, by their `addedTicks`.</summary>
        public List<long> addedTicksList = [];

        /// <summary>True if the player wants energy instead of a life or ticket that there is no room for.</summary>
        public bool asEnergy;
    }

    public sealed class ResponseParam : AResponseParam
    {
        public List<long> usedTicksList = [];
        public int addedCount;

        /// <summary>The opened letters, with what each has brought.</summary>
        public List<PlayerRecord.SurplusData> openedLetters = [];
    }

    protected abstract LevelFare Fare { get; }

    /// <summary>Answers at once, because players tap one letter after the other.</summary>
    public override bool Instantly { get; set; } = true;
    protected override bool EnableDimmer => false;

    /// <summary>Opens letters as long as there is room. For energy there is always room, once the merge board is open.</summary>
    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        var own = (RequestParam)request;
        if (own.asEnergy ? !record!.IsOpenContents(ContentsOpenType.Merge) : Fare.IsFull(record!))
            return new ResponseParam { errorCode = Fare.FullCode };
        var response = new ResponseParam { record = record };
        foreach (var ticks in own.addedTicksList)
        {
            var letter = ticks < 0 ? null : Fare.Inbox(record!)?.Find(one => one.addedTicks == ticks);
            if (!own.asEnergy && Fare.IsFull(record!)) response.errorCode = Fare.FullCode;
            else if (letter is null) response.errorCode = Fare.NotInInboxCode;
            if (response.errorCode != ProtocolErrorCode.Success) break;
            Fare.Inbox(record!)!.Remove(letter!);
            Open(letter!, own, record!);
            LevelFare.KeepOpened(record!, letter!);
            response.openedLetters.Add(letter!);
            response.addedCount++;
            response.usedTicksList.Add(ticks);
        }
        return response;
    }

    void Open(PlayerRecord.SurplusData letter, RequestParam request, PlayerRecord record)
    {
        if (!request.asEnergy) Fare.Add(record, Fare == LevelFare.Life ? letter.lives = 1 : letter.tickets = 1);
        else Refillable.Energy.Add(record, letter.energy = ConstDataManager.I.Data.surplusEnergy);
    }
}

/// <summary>Takes lives out of the inbox.</summary>
public sealed class Protocol_ConsumeSurplusHeart : AConsumeSurplusProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.ConsumeSurplusHeart;
    protected override LevelFare Fare => LevelFare.Life;
}

/// <summary>Takes tickets out of the inbox.</summary>
public sealed class Protocol_ConsumeSurplusTicket : AConsumeSurplusProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.ConsumeSurplusTicket;
    protected override LevelFare Fare => LevelFare.Ticket;
}
