namespace Fernwick;

public sealed partial class PlayerNotes
{
    /// Time at which the newest letter came that the player has read.
    public long readLetterTicks;

    public bool IsUnread(PlayerRecord.SurplusData letter) =>
        !IsAhead(letter.addedTicks) && (letter.addedTicks > readLetterTicks || IsAhead(readLetterTicks));

    /// True for a time from a day on which the clock was ahead. Letters that come together are only some ticks apart.
    static bool IsAhead(long ticks) => ticks > GameTimeManager.UtcNow.Ticks + TimeSpan.TicksPerSecond;
}
