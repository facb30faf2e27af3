namespace Fernwick;

/// So many for so many coins.
public abstract class ARefillData : ASingleIDData_Int
{
    public int refillCount;
    public int price;
}

public sealed class HeartRefillData : ARefillData;
public sealed class TicketRefillData : ARefillData;
