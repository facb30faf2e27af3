namespace Fernwick;

/// <summary>An offer of `refillCount` lives or tickets for `price` coins.</summary>
public abstract class ARefillData : ASingleIDData_Int
{
    public int refillCount;
    public int price;
}

public sealed class HeartRefillData : ARefillData;
public sealed class TicketRefillData : ARefillData;
