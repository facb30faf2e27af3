namespace Fernwick;

public sealed class HeartRefillData : ASingleIDData_Int
{
    public int refillCount;
    public int price;
}

public sealed class TicketRefillData : ASingleIDData_Int
{
    public int refillCount;
    public int price;
}
