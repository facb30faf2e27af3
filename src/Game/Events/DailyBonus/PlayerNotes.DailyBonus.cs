namespace Fernwick;

public sealed partial class PlayerNotes
{
    /// Of the player's calendar, when it last showed itself.
    public int dailyBonusShownDay;
}
