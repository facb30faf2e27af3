namespace Fernwick;

/// Before a level: what it asks for, and what to take along.
public class UIPrePlay : APopup
{
    UIPanel _panel = null!;
    UIThemeByDifficulty _themeByDifficulty = null!;
    UILevelDifficultyBonusInfo? _levelDifficultyBonusInfo = null;
    UIPrePlayBoosterList _prePlayBoosterList = null!;
    UIWinningStreakInfo _winningStreakInfo = null!;
    UIRemainingGoals _goals = null!;
    UILevelIcons _levelIcons = null!;
    UIVideoChance? _videoChance = null;

    /// The heading of the boosters, and what stands below them and the streak. Both are left out until they open.
    Node? _takeAlong = null;
    readonly List<Node> _below = [];
    float _lengthOfBoosters = 304, _lengthOfStreak = 136, _shift;

    /// How much longer the panel may get until its title would hide the purse. Then it grows downwards.
    float _room = 200;

    float _delayBeforeShowUnlock = 0.7f;

    /// In which the goals are read.
    float _secondsForGoals = 1.2f;

    /// Who takes longer reads the card, and is glad of the next one.
    const float SecondsOfReader = 3;
    double _shownAt;
    Routine? _goingOn;
    bool _hasChosenByItself;

    PrePlayParam Info => (PrePlayParam)GetParam()!;
    int FileGroup => LevelFiles.GetFileLevelGroupIDWithReleaseCheck(Info.releaseLevelGroupID, Info.releaseLevel, true);
    int FileLevel => LevelFiles.GetFileLevelWithReleaseCheck(Info.releaseLevelGroupID, Info.releaseLevel, true);

    public override PopupID PopupID => PopupID.PrePlay;
    protected virtual string Title => StringDataManager.I.GetString("common.title_level", Info.releaseLevel);

    protected override void OnUISetInfo()
    {
        _hasChosenByItself = false;
        _prePlayBoosterList.SetInfo(keepSelected: false);
        var difficulty = LevelStarts.GetNamedDifficulty(Info.levelCategoryID, LevelStarts.GetDisplayDifficulty(FileGroup, FileLevel));
        Global.TemporaryInfoManager.selectedDisplayDifficultyType = difficulty;
        _themeByDifficulty.SetInfo(Title, difficulty);
        _levelDifficultyBonusInfo?.SetInfo(Info.levelCategoryID, difficulty);
        _winningStreakInfo.SetInfo(Global.Player, Info.levelCategoryID);
        _goals.SetInfo(LevelStarts.GetBriefData(FileGroup, FileLevel)?.goalDataList ?? []);
        _levelIcons.ShowAhead(DataManager.I.GetLevelCategoryData(Info.levelCategoryID) is { applyContents: true }
            ? Global.Player : null, Info.levelCategoryID, FileGroup, FileLevel);
        LeaveOutWhatIsClosed();
        var length = _levelIcons.Length - _shift;
        _panel.Stretch(length, Math.Max(0, length - _room) / 2);
        if (_winningStreakInfo.Node.IsActive && IsStreakNew(Info.releaseLevel)) StartRoutine(ProcessUnlockStreak());
    }

    /// The next level, where a win leads straight into it.
    public static InGameStartInfo? MakeStartWithoutCard() => LevelStarts.MakeNextStartInfo() is { } next && !IsWantedBefore(next) ? next : null;

    /// The first card with power-ups, and that of a hard level for who makes use of it. All others are there for who asks for them.
    static bool IsWantedBefore(InGameStartInfo next) => Global.Player!.IsOpenContents(ContentsOpenType.PrePlayBooster)
        && (!Global.Notes!.hasSeenPowerUps || Global.Notes.wantsCardOfHardLevels
            && LevelStarts.GetDisplayDifficulty(next.fileLevelGroupID, next.fileLevelID) > DisplayDifficultyType.Normal);

    /// Before the first level that a full streak can help. Who wants no lessons is spared it.
    static bool IsStreakNew(int level) => Global.Notes is { isOnTutorial: true, winningStreakUnlocked: false } && level == WinStreaks.FirstFullLevel;

    /// After whatever the host has to say.
    IEnumerator<Wait> ProcessUnlockStreak()
    {
        _winningStreakInfo.ShowOpening();
        yield return Wait.Seconds(_delayBeforeShowUnlock);
        while (BehaviorTreeManager.I.IsShowing) yield return Wait.NextFrame;
        Global.ChangeNotes(static notes => notes.winningStreakUnlocked = true);
        yield return Wait.For(_winningStreakInfo.ProcessShowUnlock(Global.Player!, Info.levelCategoryID));
    }

    void LeaveOutWhatIsClosed()
    {
        if (_takeAlong is null || Global.Player is not { } player) return;
        _takeAlong.Active = _prePlayBoosterList.Node.Active = player.IsOpenContents(ContentsOpenType.PrePlayBooster);
        _winningStreakInfo.Node.Active = WinStreaks.IsShown(player);
        var shift = (_takeAlong.Active ? 0 : _lengthOfBoosters) + (_winningStreakInfo.Node.Active ? 0 : _lengthOfStreak);
        foreach (var node in _below) node.Rect!.AnchoredPosition += new Vector2(0, shift - _shift);
        _shift = shift;
    }

    protected override void OnUIPush()
    {
        _shownAt = World.Clock.Now;
        if (Info.goesOn && _takeAlong is { Active: false } && !_winningStreakInfo.Node.Active) _goingOn = StartRoutine(ProcessGoOn());
    }

    /// A finger that is down wants more time, and so does whoever reads something else.
    IEnumerator<Wait> ProcessGoOn()
    {
        for (var time = 0f; time < _secondsForGoals; time = IsLeftAlone ? time + World.Clock.Delta : 0) yield return Wait.NextFrame;
        OnBtnPlay();
    }

    bool IsLeftAlone => TakesTouches && IsInFront && !World.Input.IsPointerDown && !BehaviorTreeManager.I.IsRunning;

    protected override void OnUIEnable() => _videoChance?.SetInfo(Info.levelCategoryID, OnBtnPlay);

    protected override void OnUIRegainFocus(PopupID fromPopupID) => _prePlayBoosterList.SetInfo(keepSelected: true);

    protected override void OnUIApplicationPause(bool pauseStatus)
    {
        if (!pauseStatus) _prePlayBoosterList.SetInfo(keepSelected: true);
    }

    void OnBtnPlay()
    {
        _goingOn?.Stop();
        if (LevelStarts.GetBriefData(FileGroup, FileLevel) is null)
        {
            var message = $"This level does not exist ({FileGroup}, {FileLevel})";
            Log.Error("Level", message);
            PopupManager.I.ShowMsgBox(message);
            return;
        }
        if (_prePlayBoosterList.Node.IsActive) NoteCard(_prePlayBoosterList.HasChoice || World.Clock.Now - _shownAt > SecondsOfReader);
        CallStartInGame(MakeStartInfo(), OnFailStartGame);
    }

    /// Of use: the player has chosen something there, or read it.
    protected virtual void NoteCard(bool isOfUse)
    {
        var isHard = Global.TemporaryInfoManager.selectedDisplayDifficultyType > DisplayDifficultyType.Normal;
        Global.ChangeNotes(notes =>
        {
            notes.hasSeenPowerUps = true;
            if (isHard) notes.wantsCardOfHardLevels = isOfUse;
        });
    }

    InGameStartInfo MakeStartInfo()
    {
        var param = Info;
        var info = LevelStarts.MakeStartInfo(param.levelCategoryID, param.releaseLevelGroupID, param.releaseLevel, _prePlayBoosterList.UtcTicks);
        info.formalPlay = param.formalPlay;
        info.saveResult = param.saveResult;
        info.spawnAlphabet = param.spawnAlphabet;
        info.impatientInput = param.impatientInput;
        info.tryDifficultyID = param.tryDifficultyID;
        info.inGameSkillID = param.skillID;
        info.prePlayBoosterInfos = _prePlayBoosterList.GetSelectedPrePlayBoosterInfos();
        return info;
    }

    protected virtual void CallStartInGame(InGameStartInfo startInfo, Action<ProtocolErrorCode> onFail) => Global.StartInGame_Main(startInfo, onFail);
    void OnFailStartGame(ProtocolErrorCode errorCode) => Shop.OpenForEntry(errorCode, OnBtnPlay);

    /// Who may buy takes a booster along, too.
    protected override bool OnPlayAuto(AutoPlayData autoPlayData)
    {
        if (autoPlayData.purchase && !_hasChosenByItself && _prePlayBoosterList.Node.IsActive)
        {
            _hasChosenByItself = true;
            _prePlayBoosterList.PressRandom();
            return true;
        }
        if (autoPlayData is { playGrandCarnival: true, resetGrandCarnival: true } && GrandCarnivalRules.HasWonAll(Global.Player!))
            ProtocolManager.I.Ask<AResponseParam>(ProtocolID.RefreshGrandCarnival, new Protocol_RefreshGrandCarnival.RequestParam());
        OnBtnPlay();
        return true;
    }
}

public sealed partial class PlayerNotes
{
    /// The player has seen how the winning streak opened.
    public bool winningStreakUnlocked;

    /// The player has begun a level from a card with power-ups to take along.
    public bool hasSeenPowerUps;

    /// The player has not met the card of a hard level yet, or has read the last one, or chosen something there.
    public bool wantsCardOfHardLevels = true;
}
