namespace Fernwick;

/// What this computer notes of the level in play, to settle it fairly if it breaks off.
public sealed class BegunLevel
{
    /// None when it cost nothing.
    public CurrencyType paidCurrency;

    /// The start of the game led into it, and nobody has played it yet: it costs nothing then.
    public bool isUntouched;
}
