namespace Fernwick;

public sealed partial class ConstData
{
    public int surplusHeartMax;
    public int surplusHeartEquivalentTimeMinute;

    /// <summary>Energy that a letter brings if there is no room for its life or ticket.</summary>
    public int surplusEnergy;

    public int heartFillTimeMinute;
    public int heartMax;
    public int surplusTicketMax;
    public int surplusTicketEquivalentTimeMinute;
    public int ticketFillTimeMinute;
    public int ticketMax;

    /// <summary>Tickets that replace unlimited lives in rewards, for players who need no lives any more.</summary>
    public int ticketsForEndlessLives;

    /// <summary>If an item with a time limit has at least this many minutes left, rewards bring energy instead of more time.</summary>
    public int plentyOfTimeMinute;

    /// <summary>If the player has at least this many boosters of one kind, prizes of events bring coins instead of more of them.</summary>
    public int plentyOfBoosters;

    /// <summary>If the player has at least this much energy, rewards bring coins instead of more energy,
    /// and spawners merge the elements that they make.</summary>
    public int plentyOfEnergy;

    [StringDataID] public string surplusHeartSourceRewardStringID = "";
    [StringDataID] public string surplusTicketSourceRewardStringID = "";
    public int initBoosterCount_1;
    public int initBoosterCount_2;
    public int initBoosterCount_3;
    public int initBoosterCount_4;
    public int initPrePlayBoosterCount_Line;
    public int initPrePlayBoosterCount_Area;
    public int initPrePlayBoosterCount_Color;
    public int initCoinCount;
    public int initLifeCount;
    public int initTicketCount;
    public int initEnergyCount;
    public int energyMax;
    public int energyFillTimeMinute;
}
