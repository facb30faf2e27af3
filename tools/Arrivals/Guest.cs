using Engine;
using Fernwick;

namespace Arrivals;

/// <summary>A player who joins every contest and takes all prizes. Levels are not played: only their results are sent.</summary>
sealed class Guest : HeadlessVisit
{
    /// <summary>Progress that a won level adds to each mission, as a part of the mission's goal.</summary>
    const float Wish = 0.4f, Bingo = 0.4f, Week = 0.25f, Parade = 0.2f, Season = 0.3f;

    /// <summary>Goal elements that are left in a lost level.</summary>
    const int GoalLeft = 10;

    static readonly PopupID[] _bubbles = [PopupID.RewardTooltip, PopupID.MsgModeless, PopupID.MsgTooltip];

    readonly Notes _notes;
    readonly HashSet<UIBubble> _seen = [];
    int _frames;
    RecordKeeper? _records;
    string? _said;

    public Guest(KeyValueStore store, TimeProvider clock, Notes notes, ulong seed) : base(store, clock, seed)
    {
        _notes = notes;
        Opened += popup =>
        {
            if (!_bubbles.Contains(popup)) notes.Add($"{popup}");
        };
    }

    public bool IsInArena =>
        World.Root.FindAll<UILobbyMainPanel>(false).Exists(static panel => panel.Mode == UILobbyMainPanel.LobbyMode.AllStarArena);

    protected override void Step()
    {
        base.Step();
        if (RecordKeeper.I is { } now && now != _records)
        {
            _records = now;
            now.Changed += NoteGain;
        }
        if (++_frames % 10 != 0 || Page != PageID.NewLobby) return;
        foreach (var bubble in World.Root.FindAll<UIBubble>(false))
            if (_seen.Add(bubble)) _notes.Add($"~{bubble.Node.Parent?.Name}/{bubble.Node.Name}");
        var greeting = World.Root.Find<UIDailyGreeting>(false)?.Named is { } named ? $"~host({named.Progress?.Node.Name}:{named.TextID})" : null;
        if (greeting is not null && greeting != _said) _notes.Add(greeting);
        _said = greeting;
    }

    void NoteGain(string name, PlayerRecord before, PlayerRecord after)
    {
        var (coins, energy) = (after.GetCoin() - before.GetCoin(), after.GetEnergy() - before.GetEnergy());
        var isPrize = name.Contains("Reward") || name.StartsWith("Claim") || name.StartsWith("Obtain") || name.StartsWith("Take");
        if (name is "EndInGame" or "ChangeLevel" || coins <= 0 && energy <= 0 && !isPrize) return;
        if (name == "ProcessRemainingMainLevelCategoryReward") name = "Level";
        _notes.Add($"[{name}{(coins > 0 ? $" {coins}c" : "")}{(energy > 0 ? $" {energy}e" : "")}]");
    }

    protected override void Answer(PopupData popup)
    {
        if (popup.PopupID == PopupID.NickName)
        {
            World.Input.Type("Clover");
            Wait(0.5f);
            Tap("ok");
            Until(() => TopPopup != popup);
        }
        else if (popup.PopupID is PopupID.ForestLeagueStart or PopupID.PonyRacePlay or PopupID.AllStarArenaStart
            && Find(popup.Popup!.Node, "join") is { } join)
        {
            Tap(join);
            for (var time = 0f; TopPopup == popup && time < 3; time += 0.1f) Wait(0.1f);
            if (TopPopup == popup) base.Answer(popup);
        }
        else if (popup.Popup is UISeasonPicture && FindPresent(popup) is { } part)
        {
            Tap(part);
            Wait(1.5f);
        }
        else base.Answer(popup);
    }

    /// <summary>Returns the button that unwraps a free part of the picture; null if no part is free.</summary>
    static Node? FindPresent(PopupData popup)
    {
        var picture = (SeasonPicture)popup.Param!;
        return picture.IsStarted && picture.WrappedFrames.FirstOrDefault(frame => frame.IsFreeItem && picture.IsReady(frame)) is { } frame
            && Find(popup.Popup!.Node, $"frame{frame.order}") is { } part ? Find(part, "buy") : null;
    }

    /// <summary>True if another level follows. In the arena, none follows after the last round.
    /// After the last main level, the carnival has some.</summary>
    public bool HasNext => IsInArena ? AllStarArenaStandings.HasNextRound(Player) : !Player.IsOverAllLevel() || HasCarnival;

    static bool HasCarnival => GrandCarnivalRules.IsGrandCarnivalPlaying(Player) && Player.GrandCarnivalPlayData!.GetCurrLevelData() is not null;

    /// <summary>Leaves the arena after its last round.</summary>
    public void LeaveArenaIfOver()
    {
        if (!IsInArena || HasNext) return;
        Press(Key.Escape);
        LookAround();
    }

    /// <summary>Ends the next level as if it had just been played.</summary>
    public void EndLevel(bool isLost)
    {
        var category = IsInArena ? LevelCategory.AllStarArena : Player.IsOverAllLevel() ? LevelCategory.GrandCarnival : LevelCategory.Main;
        ALevelCategoryPlayData? run = IsInArena ? Player.AllStarArenaPlayData : Player.GrandCarnivalPlayData;
        var (level, fileLevel) = category != LevelCategory.Main && run?.GetCurrLevelData() is { } next
            ? (next.releaseLevel, next.releaseLevel) : (Player.Level, Player.GetFileLevel());
        var isDone = false;
        ProtocolManager.I.Ask<AResponseParam>(ProtocolID.StartInGame, new Protocol_StartInGame.RequestParam
        {
            popupOpenTicks = GameTimeManager.UtcNow.Ticks, levelCategoryID = category, autoMode = true,
            releaseLevelGroupID = Player.LevelGroupID, releaseLevel = level, fileLevelGroupID = Player.GetFileLevelGroupID(), fileLevel = fileLevel,
        }, _ => isDone = true, _ => isDone = true);
        Until(() => isDone && !ProtocolManager.I.IsRunning);
        isDone = false;
        Global.ChangeNotes(notes => notes.lastPlayedLevelCategoryID = category);
        ProtocolManager.I.Ask<AResponseParam>(ProtocolID.EndInGame, new Protocol_EndInGame.RequestParam
        {
            levelCategoryID = category, releaseLevelGroupID = Player.LevelGroupID, releaseLevel = level,
            fileLevelGroupID = Player.GetFileLevelGroupID(), fileLevel = fileLevel, success = !isLost, applyContents = true,
            failType = isLost ? InGameFailType.NormalFail : InGameFailType.None,
            remainingGoalCounts = [isLost ? GoalLeft : 0], canEnterNewLeague = Player.Contests.CanEnterNewForestLeague(),
        }, _ => isDone = true, _ => isDone = true);
        Until(() => isDone && !ProtocolManager.I.IsRunning);
        if (!isLost) AdvanceMissions();
    }

    /// <summary>Returns from a level to the fair. `goesOn`: true to tap "Next", which opens the popup of the next level.</summary>
    public void ComeBack(bool goesOn)
    {
        Global.TemporaryInfoManager.wayOn = goesOn ? WayOn.Card : WayOn.Stay;
        PopupManager.I.ClearPopups();
        PageManager.I.Push(PageID.LoadingOutGame, false);
        Wait(0.2f);
        Tap(new System.Numerics.Vector2(20, 20));
        Until(static () => Page == PageID.NewLobby);
        LookAround(PopupID.PrePlay);
        if (Popup == PopupID.PrePlay) Press(Key.Escape);
        Wait(0.5f);
        LookAround();
    }

    void AdvanceMissions()
    {
        var record = Player.Record;
        Advance(record.wish, Wish);
        Advance(record.basicMissionData.currentMissionData, Week);
        Advance(record.paradeMission, Parade);
        Advance(record.bingoMissionData?.GetPlayingMissionData(), Bingo);
        foreach (var season in record.seasonDataList) Advance(season.GetCurrentMissionData(), Season);
        RecordKeeper.I.SaveRecord(RecordKeeper.MakeKey(Global.Notes!.ID), record);
        Global.UpdatePlayer(record);
    }

    static void Advance(PlayerRecord.MissionData? mission, float part)
    {
        if (mission is not { isRewarded: false } || mission.GetRow() is not { } row) return;
        mission.progress = Math.Min(row.missionGoalCount, mission.progress + (int)MathF.Ceiling(row.missionGoalCount * part));
        mission.isAchieved |= mission.progress >= row.missionGoalCount;
    }
}
