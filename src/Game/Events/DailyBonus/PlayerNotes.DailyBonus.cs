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

    /// How far each of them was then, and which contents the greetings of that day were about.
    public string toldStand = "";
    public List<ToldStand> toldStands = [];
    public List<string> subjectsOfDay = [];

    /// What was said of those who passed in the latest night, by the host or by a sign.
    public string toldOfNight = "";

    /// The first words of the latest day, and what had been done by then.
    public string hello = "";
    public int helloNumber, helloDay;
    public List<int> doneBeforeHello = [];
}

/// How far the player was with something when the host named it, and on which day.
public sealed class ToldStand
{
    public string stand = "";
    public int day;
}
