using Fernwick;

namespace Game.Tests;

/// A visitor of the fair who has come to a level, at any time.
sealed class ContestVisitor : Visitor
{
    public MovedClock Clock { get; }

    /// Without the address of a server the others are invented.
    public ContestVisitor(DateTime now, int level, ContentsOpenType contest, string server = "", string folder = "") :
        this(new MovedClock(now), server, folder) => GoTo(level, contest);

    public ContestVisitor(DateTime now, int level, params ContentsOpenType[] contents) : this(new MovedClock(now), "", "") =>
        GoTo(level, contents);

    ContestVisitor(MovedClock clock, string server, string folder) : base(folder, clock: clock)
    {
        Clock = clock;
        if (server != "") World.Set(new ServerAddress(new(server)));
        Enter();
        WaitForOthers(120);
    }

    /// So many seconds, which are real ones: on a busy machine others take their time, invented or not.
    public void WaitForOthers(float seconds)
    {
        World.Enter();
        var patient = Json.JsonToObject<ConstData>(Json.ObjectToJson(ConstDataManager.I.Data))!;
        patient.userTriggerFetchTimeoutInSeconds = patient.shortFetchTimeoutInSeconds = patient.longFetchTimeoutInSeconds = seconds;
        ConstDataManager.I = new(patient);
    }

    /// Levels may bring presents before that, and newcomers are told of prizes for a moment.
    public void Meet(PopupID popupID)
    {
        while (true)
        {
            Until(() => (Popup == popupID || Popup == PopupID.Reward) && !UIManager.IsDimmerEnabled());
            if (Popup == popupID) return;
            TakeReward();
        }
    }

    /// By its sign, unless there was news that the fair has shown by itself.
    public void Open(string sign, PopupID popupID)
    {
        const int MostLooks = 50;
        for (var looks = 0; Popup != popupID; looks++)
        {
            if (looks == MostLooks) throw Stuck();
            Until(static () => !UIManager.IsDimmerEnabled());
            if (Popup == PopupID.Reward) TakeReward();
            else if (Popup == PopupID.None) Tap(sign);
            Wait(0.5f);
        }
        Meet(popupID);
    }

    /// Of somebody who has no name yet.
    public void JoinFirst(PopupID invitation)
    {
        Meet(invitation);
        Tap("join");
        GiveName("Clover");
    }

    public void GiveName(string name)
    {
        Meet(PopupID.NickName);
        World.Input.Type(name);
        Wait(0.1f);
        Tap("ok");
        Until(static () => Popup != PopupID.NickName);
    }

    /// Without playing them, and back into the fair.
    public void WinLevels(int count)
    {
        // An arrival that still goes on would ask for the same presents as the next one.
        Until(static () => Popup != PopupID.None || !UIManager.IsDimmerEnabled());
        for (; count > 0; count--)
        {
            Clock.Now = Clock.Now.AddMinutes(4);
            SkipLevel();
        }
        Global.TemporaryInfoManager.isBack = true;
        ComeIn();
    }

    /// With the game open in the fair.
    public void SleepUntil(DateTime time)
    {
        World.Enter();
        World.App.Pause(true);
        Clock.Now = time;
        World.App.Pause(false);
    }
}
