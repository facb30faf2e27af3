namespace Fernwick;

public sealed partial class PlayerNotes
{
    /// The bonuses of the last week as they were paid, the latest last.
    public List<GameRewardData> dailyBonuses = [];

    /// `toldAttraction`: the attraction that a greeting has named last. `toldAttractionDay`: the day of that greeting.
    public int toldAttraction, toldAttractionDay;

    /// `toldGoal`: the goal that the last greeting has named. `goalsToldBefore`: the goals of the greetings before it, the latest last.
    /// `toldGoalDay`: the day of the last greeting.
    public string toldGoal = "";
    public List<string> goalsToldBefore = [];
    public int toldGoalDay;

    /// `toldStand`: the player's progress with `toldGoal` when it was named. `toldStands`: the same for goals that were named earlier.
    /// `subjectsOfDay`: the subjects of all greetings on `toldGoalDay`.
    public string toldStand = "";
    public List<ToldStand> toldStands = [];
    public List<string> subjectsOfDay = [];

    /// The last words about rivals who have passed the player overnight.
    public string toldOfNight = "";

    /// `hello`: text ID of the host's first words on the last day. `helloNumber`: the number in these words. `helloDay`: that day. `doneBeforeHello`:
    /// for each thing that `DailyHello` praises, how often the player had done it when these words were chosen.
    public string hello = "";
    public int helloNumber, helloDay;
    public List<int> doneBeforeHello = [];
}

/// A goal that a greeting has named: its key with the player's progress at that time (`GoalAhead.ProgressKey`), and the day of the greeting.
public sealed class ToldStand
{
    public string stand = "";
    public int day;
}
