namespace Fernwick;

/// What this computer notes of the level in play, to settle it fairly if it breaks off.
public sealed class BegunLevel
{
    /// None when it cost nothing.
    public CurrencyType paidCurrency;

    /// Nobody has played it: the start of the game led into it, or it was left before the first move. It costs nothing then.
    public bool isUntouched;

    /// How often it was paid to go on. The moves are kept with the board, a moment later.
    public int paidContinues;

    /// Coins that this has taken. They come back with the price of a level that nobody could play to its end.
    public int paidCoins;
}
