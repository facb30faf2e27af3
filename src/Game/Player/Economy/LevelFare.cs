namespace Fernwick;

/// <summary>The price of a level: lives, or tickets for the carnival.</summary>
public abstract partial class LevelFare : Refillable
{
    public static readonly LevelFare Life = new Lives(), Ticket = new Tickets();
    public static new IEnumerable<LevelFare> All => [Life, Ticket];

    /// <summary>Additional lives that the player can have while `AddMaxLife3` is active.</summary>
    public const int MoreLives = 3;

    /// <summary>Returns null for a currency that no level costs.</summary>
    public static LevelFare? Of(CurrencyType currency) => currency == Life.Currency ? Life : currency == Ticket.Currency ? Ticket : null;

    public abstract CurrencyType Currency { get; }

    /// <summary>Item that makes levels free while it is active.</summary>
    public abstract TimeBasedItemType Unlimited { get; }

    public abstract ProtocolErrorCode FullCode { get; }
    public abstract ProtocolErrorCode NotEnoughCode { get; }
    public abstract ProtocolErrorCode NotInInboxCode { get; }
    public abstract string FullMessageID { get; }

    /// <summary>`RefillProtocol` sells lives or tickets for coins. `InboxProtocol` takes them out of the inbox.</summary>
    public abstract ProtocolID RefillProtocol { get; }
    public abstract ProtocolID InboxProtocol { get; }

    protected abstract string Name { get; }
    protected abstract ref int In(PlayerRecord.UserAssetData balance);

    /// <summary>True if the last life or ticket that was spent had been bought.</summary>
    protected abstract ref bool WasBought(PlayerRecord record);

    /// <summary>Returns the price in coins, or null if this number is not for sale.</summary>
    public abstract int? FindPrice(int count);

    // ---- the balance

    public override int Count(PlayerRecord record) => Stocks.Sum(In(record.purchasedUserAssetData), In(record.rewardedUserAssetData));
    public override void Add(PlayerRecord record, int count) => Add(record, record.rewardedUserAssetData, count);

    public void Add(PlayerRecord record, PlayerRecord.UserAssetData balance, long count, string sourceID = "")
    {
        ref var amount = ref In(balance);
        var sum = Stocks.Sum(amount, count);
        amount = Math.Min(sum, GetMax(record));
        // The surplus may include lives or tickets that the player had before, if the maximum has become lower.
        AddSurplus(record, sum - amount, sourceID);
    }

    /// <summary>Moves the lives (or tickets) above the maximum to the inbox. The maximum may have become lower. Returns how many the inbox took, and
    /// how many became time in which levels cost nothing.</summary>
    public (int InInbox, int AsTime) MakeRoom(PlayerRecord record)
    {
        var (count, letters) = (0, record.FareInLetters);
        foreach (var balance in (PlayerRecord.UserAssetData[])[record.purchasedUserAssetData, record.rewardedUserAssetData])
        {
            ref var amount = ref In(balance);
            var over = Math.Max(0, amount - GetMax(record));
            (amount, count) = (amount - over, count + over);
        }
        var waiting = letters.Inbox(record)?.Count ?? 0;
        letters.AddSurplus(record, count);
        var inInbox = (letters.Inbox(record)?.Count ?? 0) - waiting;
        return (inInbox, count - inInbox);
    }

    public bool NotEnough(PlayerRecord record, long utcTicks) => !record.IsActivatedTimeBasedItem(Unlimited, utcTicks) && Count(record) < 1;

    public bool NotEnoughNow(PlayerView player, long utcTicks) => !player.IsActivatedTimeBasedItem(Unlimited, utcTicks) && CountNow(player) < 1;

    public void Consume(PlayerRecord record, int count)
    {
        ref var wasBought = ref WasBought(record);
        wasBought = PlayerRecord.Consume(ref In(record.purchasedUserAssetData), ref In(record.rewardedUserAssetData), count, Name) ?? wasBought;
    }

    /// <summary>Gives back the price of the last level, to the balance that it came from.</summary>
    public void Return(PlayerRecord record) =>
        Add(record, WasBought(record) ? record.purchasedUserAssetData : record.rewardedUserAssetData, 1);

    // ---- lives or tickets in a reward

    public int CountIn(GameRewardData reward) => BalanceIn(reward) + SurplusIn(reward);

    protected abstract ref int BalanceIn(GameRewardData reward);
    public abstract ref int SurplusIn(GameRewardData reward);

    /// <summary>Returns the reward with time instead of `count` lives or tickets.</summary>
    public GameRewardData MakeTime(GameRewardData reward, int count)
    {
        if (count <= 0) return reward;
        reward = reward.Clone();
        var surplus = Math.Min(count, SurplusIn(reward));
        SurplusIn(reward) -= surplus;
        BalanceIn(reward) -= Math.Min(count - surplus, BalanceIn(reward));
        reward.AddTimeBasedItem(Unlimited, count * MinutesForSurplus * 60);
        return reward;
    }

    sealed class Lives : LevelFare
    {
        /// <summary>`AddMaxLife3` counts if it was active at the last visit to the lobby.</summary>
        public override int GetMax(PlayerRecord record) => Constants.heartMax
            + (record.IsActivatedTimeBasedItem(TimeBasedItemType.AddMaxLife3, record.lastLobbyUpdateTicks) ? MoreLives : 0);

        public override long Period => Constants.heartFillTimeMinute * TimeSpan.TicksPerMinute;
        public override ref long LastFill(PlayerRecord record) => ref record.lastLifeFillTicks;
        protected override ref long PaidUntil(PlayerRecord record) => ref record.livesPaidUntilTicks;
        public override CurrencyType Currency => CurrencyType.Life;
        public override TimeBasedItemType Unlimited => TimeBasedItemType.Heart;
        public override ProtocolErrorCode FullCode => ProtocolErrorCode.FullHeart;
        public override ProtocolErrorCode NotEnoughCode => ProtocolErrorCode.NotEnoughHeart;
        public override ProtocolErrorCode NotInInboxCode => ProtocolErrorCode.NotFoundSurplusHeart;
        public override string FullMessageID => "lives_more.full_toast_message";
        public override ProtocolID RefillProtocol => ProtocolID.RefillHeart;
        public override ProtocolID InboxProtocol => ProtocolID.ConsumeSurplusHeart;
        protected override string Name => "life";
        protected override ref int In(PlayerRecord.UserAssetData balance) => ref balance.life;
        protected override ref bool WasBought(PlayerRecord record) => ref record.lastConsumeLifeIsPurchased;
        public override int? FindPrice(int count) => DataManager.I.GetHeartRefillData(count)?.price;
        public override int InboxMax => Constants.surplusHeartMax;
        public override int MinutesForSurplus => Constants.surplusHeartEquivalentTimeMinute;
        protected override string SourceID => Constants.surplusHeartSourceRewardStringID;
        public override ref List<PlayerRecord.SurplusData>? Inbox(PlayerRecord record) => ref record.surplusLifeDataList;
        protected override ref int BalanceIn(GameRewardData reward) => ref reward.heart;
        public override ref int SurplusIn(GameRewardData reward) => ref reward.surplusHeart;
    }

    sealed class Tickets : LevelFare
    {
        public override int GetMax(PlayerRecord _) => Constants.ticketMax;
        public override long Period => Constants.ticketFillTimeMinute * TimeSpan.TicksPerMinute;
        public override ref long LastFill(PlayerRecord record) => ref record.lastTicketFillTicks;
        protected override ref long PaidUntil(PlayerRecord record) => ref record.ticketsPaidUntilTicks;
        public override CurrencyType Currency => CurrencyType.Ticket;
        public override TimeBasedItemType Unlimited => TimeBasedItemType.Ticket;
        public override ProtocolErrorCode FullCode => ProtocolErrorCode.FullTicket;
        public override ProtocolErrorCode NotEnoughCode => ProtocolErrorCode.NotEnoughTicket;
        public override ProtocolErrorCode NotInInboxCode => ProtocolErrorCode.NotFoundSurplusTicket;
        public override string FullMessageID => "tickets_more.full_toast_message";
        public override ProtocolID RefillProtocol => ProtocolID.RefillTicket;
        public override ProtocolID InboxProtocol => ProtocolID.ConsumeSurplusTicket;
        protected override string Name => "ticket";
        protected override ref int In(PlayerRecord.UserAssetData balance) => ref balance.ticket;
        protected override ref bool WasBought(PlayerRecord record) => ref record.lastConsumeTicketIsPurchased;
        public override int? FindPrice(int count) => DataManager.I.GetTicketRefillData(count)?.price;
        public override int InboxMax => Constants.surplusTicketMax;
        public override int MinutesForSurplus => Constants.surplusTicketEquivalentTimeMinute;
        protected override string SourceID => Constants.surplusTicketSourceRewardStringID;
        public override ref List<PlayerRecord.SurplusData>? Inbox(PlayerRecord record) => ref record.surplusTicketDataList;
        protected override ref int BalanceIn(GameRewardData reward) => ref reward.ticket;
        public override ref int SurplusIn(GameRewardData reward) => ref reward.surplusTicket;
    }

    static ConstData Constants => ConstDataManager.I.Data;
}
