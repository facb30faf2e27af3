namespace Fernwick;

public sealed partial class PlayerNotes
{
    /// Of the player's calendar, when it last showed itself.
    public int dailyBonusShownDay;

    /// What the days of a week have brought, the latest last.
    public List<GameRewardData> dailyBonuses = [];

    /// What the greeting named last of what is to come, and on which day.
    public int toldAttraction, toldAttractionDay;

    /// What the host has named as near on that day, and on the days before it, the latest last.
    public string toldGoal = "";
    public List<string> goalsToldBefore = [];
    public int toldGoalDay;
}
