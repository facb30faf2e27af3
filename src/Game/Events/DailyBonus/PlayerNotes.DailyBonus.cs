namespace Fernwick;

public sealed partial class PlayerNotes
{
    /// The bonuses of the last week as they were paid, the latest last.
    public List<GameRewardData> dailyBonuses = [];

    /// The attraction that a greeting has named last, and the day of that.
    public int toldAttraction, toldAttractionDay;

    /// The goal that the last greeting has named, those of the greetings before it with the latest last, and the day of the last greeting.
    public string toldGoal = "";
    public List<string> goalsToldBefore = [];
    public int toldGoalDay;

    /// The player's progress with these goals when they were named, and the subjects of that day's greetings.
    public string toldStand = "";
    public List<ToldStand> toldStands = [];
    public List<string> subjectsOfDay = [];

    /// The last words about rivals who have passed the player overnight.
    public string toldOfNight = "";

    /// The first words of the last day with their number, that day, and what the player had done by then.
    public string hello = "";
    public int helloNumber, helloDay;
    public List<int> doneBeforeHello = [];
}

/// A goal that was named, with the player's progress at that time, and the day of that.
public sealed class ToldStand
{
    public string stand = "";
    public int day;
}
