namespace Fernwick;

public sealed partial class PlayerNotes
{
    /// The sign of the letter has been shown for once.
    public bool customRewardAppearOnceAnimation;
}
