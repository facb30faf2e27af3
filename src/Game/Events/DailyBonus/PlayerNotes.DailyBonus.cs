namespace Fernwick;

public sealed partial class PlayerNotes
{
    /// <summary>The bonuses of the last week as they were paid, the latest last.</summary>
    public List<GameRewardData> dailyBonuses = [];

    /// <summary>`toldAttraction`: the attraction that a greeting has named last. `toldAttractionDay`: the day of that greeting.</summary>
    public int toldAttraction, toldAttractionDay;

    /// <summary>`toldGoal`: the goal that the last greeting has named. `goalsToldBefore`: the goals of the greetings before it, the latest last.
    /// `toldGoalDay`: the day of the last greeting.</summary>
    public string toldGoal = "";
    public List<string> goalsToldBefore = [];
    public int toldGoalDay;

    /// <summary>`toldStand`: the player's progress with `toldGoal` when it was named. `toldStands`: the same for goals that were named earlier.
    /// `subjectsOfDay`: the subjects of all greetings on `toldGoalDay`.</summary>
    public string toldStand = "";
    public List<ToldStand> toldStands = [];
    public List<string> subjectsOfDay = [];

    /// <summary>The last words about rivals who have passed the player overnight.</summary>
    public string toldOfNight = "";

    /// <summary>`hello`: text ID of the host's first words on the last day. `helloNumber`: the number in these words. `helloDay`: that day.
    /// `doneBeforeHello`: for each thing that `DailyHello` praises, how often the player had done it when these words were chosen.</summary>
    public string hello = "";
    public int helloNumber, helloDay;
    public List<int> doneBeforeHello = [];
}

/// <summary>A goal that a greeting has named: its key with the player's progress at that time (`GoalAhead.ProgressKey`),
/// and the day of the greeting.</summary>
public sealed class ToldStand
{
    public string stand = "";
    public int day;
}
