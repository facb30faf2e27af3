using Fernwick;

namespace Game.Tests;

/// <summary>A player of the whole game who has reached some level, at any date.</summary>
sealed class ContestVisitor : Visitor
{
    public MovedClock Clock { get; }

    /// <summary>Without the address of a `server`, the other players are invented.</summary>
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

    /// <summary>Sets how long the game waits for the cloud, in real seconds: on a busy machine answers are slow.</summary>
    public void WaitForOthers(float seconds)
    {
        World.Enter();
        var patient = Json.JsonToObject<ConstData>(Json.ObjectToJson(ConstDataManager.I.Data))!;
        patient.userTriggerFetchTimeoutInSeconds = patient.shortFetchTimeoutInSeconds = patient.longFetchTimeoutInSeconds = seconds;
        ConstDataManager.I = new(patient);
    }

    /// <summary>Chooses whether contests can reach the cloud. The game looks by itself when it is back.</summary>
    public void SetCloudAway(bool isAway)
    {
        WaitForOthers(isAway ? 0 : 120);
        MainThreadHelper.I.Ping = isAway ? static _ => Task.FromException(new IOException("offline")) : static _ => Task.CompletedTask;
    }

    /// <summary>Waits for a popup, and takes rewards that are shown before it.</summary>
    public void Meet(PopupID popupID)
    {
        while (true)
        {
            Until(() => (Popup == popupID || Popup == PopupID.Reward) && !UIManager.IsDimmerEnabled());
            if (Popup == popupID) return;
            TakeReward();
        }
    }

    /// <summary>Opens a popup by tapping an icon, unless the fair shows it by itself.</summary>
    public void Open(string sign, PopupID popupID)
    {
        const int MostLooks = 50;
        for (var looks = 0; Popup != popupID; looks++)
        {
            if (looks == MostLooks) throw Stuck($"{popupID}");
            Until(static () => !UIManager.IsDimmerEnabled());
            if (Popup == PopupID.Reward) TakeReward();
            else if (Popup == PopupID.None) Tap(sign);
            Wait(0.5f);
        }
        Meet(popupID);
    }

    /// <summary>Joins a contest for the first time, which asks for a nickname.</summary>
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

    /// <summary>Wins levels without playing them, and comes back into the fair.</summary>
    public void WinLevels(int count)
    {
        // Wait for the end of the last arrival: it would ask for the same rewards as the next one.
        Until(static () => Popup != PopupID.None || !UIManager.IsDimmerEnabled());
        for (; count > 0; count--)
        {
            Clock.Now = Clock.Now.AddMinutes(4);
            SkipLevel();
        }
        Global.TemporaryInfoManager.isBack = true;
        ComeIn();
    }

    /// <summary>Moves the clock while the game is paused in the fair.</summary>
    public void SleepUntil(DateTime time)
    {
        World.Enter();
        World.App.Pause(true);
        Clock.Now = time;
        World.App.Pause(false);
    }
}
