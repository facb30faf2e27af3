namespace Fernwick;

public sealed partial class PlayerNotes
{
    /// Of the player's calendar, when it last showed itself.
    public int dailyBonusShownDay;

    /// What the host last greeted with, and on which day.
    public string greetedWith = "";
    public int greetedDay;
}
