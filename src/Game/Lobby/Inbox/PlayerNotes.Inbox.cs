namespace Fernwick;

public sealed partial class PlayerNotes
{
    /// <summary>Time at which the newest letter came that the player has read.</summary>
    public long readLetterTicks;

    public bool IsUnread(PlayerRecord.SurplusData letter) =>
        !IsAhead(letter.addedTicks) && (letter.addedTicks > readLetterTicks || IsAhead(readLetterTicks));

    /// <summary>True for a time in the future, noted while the clock was ahead.
    /// Letters that come together get times some ticks apart, so a second is allowed.</summary>
    static bool IsAhead(long ticks) => ticks > GameTimeManager.UtcNow.Ticks + TimeSpan.TicksPerSecond;
}
