namespace Fernwick;

public sealed partial class PlayerNotes
{
    /// Time at which the newest letter came that the player has read.
    public long readLetterTicks;
}
