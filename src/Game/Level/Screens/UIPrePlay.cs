namespace Fernwick;

/// <summary>The popup before a level: its goals, and the power-ups to take along.</summary>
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

    /// <summary>`_takeAlong`: the heading of the power-ups. `_below`: everything below the power-ups and the winning streak. Moves up while one of
    /// these is hidden, because it is still locked.</summary>
    Node? _takeAlong = null;
    readonly List<Node> _below = [];
    float _lengthOfBoosters = 304, _lengthOfStreak = 136, _shift;

    /// <summary>Length by which the panel can grow before its title covers the player's coins. From there on, it grows downwards.</summary>
    float _room = 200;

    float _delayBeforeShowUnlock = 0.7f;

    /// <summary>Seconds after which the player counts as having read the popup, and sees it again before the next hard level.</summary>
    const float SecondsOfReader = 3;
    double _shownAt;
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
        var difficulty = LevelStarts.GetShownDifficulty(Info.levelCategoryID, FileGroup, FileLevel);
        Global.TemporaryInfoManager.selectedDisplayDifficultyType = difficulty;
        _themeByDifficulty.SetInfo(Title, difficulty);
        _levelDifficultyBonusInfo?.SetInfo(Info.levelCategoryID, FileGroup, FileLevel);
        _winningStreakInfo.SetInfo(Global.Player, Info.levelCategoryID);
        _goals.SetInfo(LevelStarts.GetBriefData(FileGroup, FileLevel)?.goalDataList ?? []);
        _levelIcons.ShowAhead(DataManager.I.GetLevelCategoryData(Info.levelCategoryID) is { applyContents: true }
            ? Global.Player : null, Info.levelCategoryID, FileGroup, FileLevel);
        LeaveOutWhatIsClosed();
        var length = _levelIcons.Length - _shift;
        _panel.Stretch(length, Math.Max(0, length - _room) / 2);
        if (_winningStreakInfo.Node.IsActive && IsStreakNew(Info.releaseLevel)) StartRoutine(ProcessUnlockStreak());
    }

    /// <summary>Returns the data to start the next level directly after a win, or null if this popup must come first.</summary>
    public static InGameStartInfo? MakeStartWithoutCard() => LevelStarts.MakeNextStartInfo() is { } next && !IsWantedBefore(next) ? next : null;

    /// <summary>Returns true if this popup must come before the level: the first time that it offers power-ups, and before hard levels if the player
    /// has made use of the popup there.</summary>
    static bool IsWantedBefore(InGameStartInfo next) => Global.Player!.IsOpenContents(ContentsOpenType.PrePlayBooster)
        && (!Global.Notes!.hasSeenPowerUps || Global.Notes.wantsCardOfHardLevels
            && LevelStarts.GetDisplayDifficulty(next.fileLevelGroupID, next.fileLevelID) > DisplayDifficultyType.Normal);

    /// <summary>Returns true before the first level that a full streak can help, if the player wants lessons and has not seen this one.</summary>
    static bool IsStreakNew(int level) => Global.Notes is { isOnTutorial: true, winningStreakUnlocked: false } && level == WinStreaks.FirstFullLevel;

    /// <summary>Shows how the streak is unlocked, once the host has finished speaking.</summary>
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

    protected override void OnUIPush() => _shownAt = World.Clock.Now;

    protected override void OnUIEnable() => _videoChance?.SetInfo(Info.levelCategoryID);

    protected override void OnUIRegainFocus(PopupID fromPopupID) => _prePlayBoosterList.SetInfo(keepSelected: true);

    protected override void OnUIApplicationPause(bool pauseStatus)
    {
        if (!pauseStatus) _prePlayBoosterList.SetInfo(keepSelected: true);
    }

    void OnBtnPlay()
    {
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

    /// <summary>`isOfUse`: true if the player has chosen something in the popup, or read it.</summary>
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

    /// <summary>Called if the level can't start. If the arena has ended, closes the popup, so that the arena's result opens.</summary>
    void OnFailStartGame(ProtocolErrorCode errorCode)
    {
        if (errorCode == ProtocolErrorCode.OtherRun) Pop();
        else Shop.OpenForEntry(errorCode, OnBtnPlay);
    }

    /// <summary>Automatic players that may buy also take a power-up along.</summary>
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
    /// <summary>True once the player has seen how the winning streak is unlocked.</summary>
    public bool winningStreakUnlocked;

    /// <summary>True once the player has begun a level from this popup while it offered power-ups.</summary>
    public bool hasSeenPowerUps;

    /// <summary>True if the popup comes before each hard level. Becomes false when the player ignores it there,
    /// and true again when the player makes use of it.</summary>
    public bool wantsCardOfHardLevels = true;
}
