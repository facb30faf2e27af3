namespace Fernwick;

public sealed partial class PlayerRecord
{
    /// A life or a ticket in the inbox, named by the time at which it came.
    public class SurplusData
    {
        [Field(0)] public string? source;
        [Field(1)] public long addedTicks;

        /// Without limit: they came at once, because the inbox was full.
        [Field(2)] public int minutes;
    }
}
