namespace Fernwick;

/// <summary>Notes of this computer about the level in play, to settle it fairly if the game is interrupted.</summary>
public sealed class BegunLevel
{
    /// <summary>`None` if the level cost nothing.</summary>
    public CurrencyType paidCurrency;

    /// <summary>True if the player has made no move: the board is not built yet, the game has opened the level by itself, or the player has left at
    /// once. The level then costs nothing.</summary>
    public bool isUntouched;

    /// <summary>Counts how often the player has paid for more moves. The moves themselves are saved with the board, a moment later.</summary>
    public int paidContinues;

    /// <summary>Coins that were paid for more moves. They are given back with the price of the level if it could not be played to its end.</summary>
    public int paidCoins;
}
