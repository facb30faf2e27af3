using Fernwick;

namespace Game.Tests;

/// A visitor of the fair who has come to a level, at any time.
sealed class ContestVisitor : Visitor
{
    public MovedClock Clock { get; }

    /// Other tests may keep the threads busy that the cloud needs.
    static ContestVisitor() => ThreadPool.SetMinThreads(100, 100);

    public ContestVisitor(DateTime now, int level, ContentsOpenType contest, string folder = "") : this(new MovedClock(now), folder) => GoTo(level, contest);

    ContestVisitor(MovedClock clock, string folder) : base(folder, clock: clock)
    {
        Clock = clock;
        EnterTheFair();
    }

    /// Levels may bring presents before that.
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
        while (Popup != popupID)
        {
            Until(static () => !UIManager.IsDimmerEnabled());
            if (Popup == PopupID.Reward) TakeReward();
            else if (Popup == PopupID.None) Tap(sign);
            Wait(0.5f);
        }
        Meet(popupID);
    }

    public void GiveName(string name)
    {
        Meet(PopupID.NickName);
        World.Input.Type(name);
        Wait(0.1f);
        Tap("ok");
        Until(static () => Popup != PopupID.NickName);
    }

    public void TakeReward()
    {
        Meet(PopupID.Reward);
        Wait(1.5f);
        Press(Key.Escape);
        Until(static () => Popup != PopupID.Reward);
    }

    /// Without playing them, and back into the fair.
    public void WinLevels(int count)
    {
        for (; count > 0; count--)
        {
            var level = Player.Level;
            Clock.Now = Clock.Now.AddMinutes(4);
            ProtocolManager.I.Ask<AResponseParam>(ProtocolID.EndInGame, new Protocol_EndInGame.RequestParam
            {
                levelCategoryID = 1, releaseLevelGroupID = Player.LevelGroupID, releaseLevel = level, fileLevelGroupID = 1, fileLevel = level, success = true, applyContents = true,
                canEnterNewLeague = Player.multiPlayInfo.CanEnterNewForestLeague(Player.LevelGroupID, level, true, out _, out _, out _, out _),
            });
            Until(() => Player.Level > level && !ProtocolManager.I.IsRunning);
        }
        ComeIn();
    }

    public void ComeIn()
    {
        PageManager.I.Replace(PageID.NewLobby, false);
        Wait(0.1f);
    }
}
