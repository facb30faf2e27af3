namespace Fernwick;

public sealed partial class PlayerNotes
{
    /// When the newest letter came that was read.
    public long readLetterTicks;
}
