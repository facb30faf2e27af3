namespace Fernwick;

public sealed partial class PlayerRecord
{
    /// A life or a ticket in the inbox, named by the time at which it came.
    public class SurplusData
    {
        [Field(0)] public string? source;
        [Field(1)] public long addedTicks;

        /// What it has brought at once, because there was no room or no use for a life: minutes without limit, energy, or coins.
        [Field(2)] public int minutes;
        [Field(3)] public int energy;
        [Field(4)] public int coins;
    }

    /// Only their words are left: what was in them has been paid.
    [Field(2115)] public List<SurplusData> openedLetters = [];
}
