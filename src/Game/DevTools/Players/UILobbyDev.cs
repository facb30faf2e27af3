using System.Globalization;

namespace Fernwick;

/// <summary>Shows the player's state to developers, and leads to another level, another player or a fresh start.</summary>
public sealed class UILobbyDev : APopup
{
    Text _infoText = null!, _timeText = null!;
    InputField _levelText = null!;
    Node _btnChangeLevelRelease = null!;
    bool _isLevelChanged;

    public override PopupID PopupID => PopupID.LobbyDev;

    static PlayerView Player => Global.Player!;

    protected override void OnUISetInfo()
    {
        ShowInfo();
        _btnChangeLevelRelease.Active = Player.LevelGroupID == LevelGroup.Modified;
    }

    protected override void OnUIEnable() => StartRoutine(ProcessUpdateTimeInfo());

    /// <summary>After a reset there is no player to show.</summary>
    protected override void OnUIRegainFocus(PopupID fromPopupID)
    {
        if (Global.Player is not null) ShowInfo();
    }

    protected override void OnUIPush() => TopBar.I?.ShowManually(this, CurrencyType.Star, CurrencyType.Coin);

    /// <summary>Updates the fair if the level has changed.</summary>
    protected override void OnUIPop()
    {
        TopBar.I?.UpdateByCurrentPage();
        if (_isLevelChanged) (PageManager.I.GetCurrPageData()?.Page as UINewLobby)?.ProcessUpdateInfo(afterLevel: true);
    }

    void ShowInfo() => _infoText.Value = $"""
        ReleaseLevel : {Player.Level}{(Player.LevelGroupID == LevelGroup.Modified ? $" of {Modified?.Count ?? 0}" : "")}
        FileLevelGroup : {Player.GetFileLevelGroupID()}    FileLevel : {Player.GetFileLevel()}
        UserID : {Player.UserID}
        Version : {GameBuild.ApplicationVersion}    Resource Theme : {ThemeResManager.I.ResourceThemeID}
        """;

    // ---- the clocks, while they are moved

    IEnumerator<Wait> ProcessUpdateTimeInfo()
    {
        while (true)
        {
            _timeText.Value = Describe("Game", DevSettings.I!.DateTimeOffset, GameTimeManager.Now)
                + Describe("Server", ServerTime.Offset, CloudLink.I.Time.Now);
            yield return Wait.RealSeconds(1);
        }
    }

    static string Describe(string clock, int offset, DateTime time) =>
        offset == 0 ? "" : $"<color=grey>{clock}</color> {time:yyyy-MM-dd HH:mm:ss}  <color=grey>Offset</color> {TimeSpan.FromSeconds(offset)}\n";

    // ---- levels

    static ModifiedLevelData? Modified => Resources.Current.Load<ModifiedLevelData>(nameof(ModifiedLevelData));

    void OnBtnChangeLevel()
    {
        if (int.TryParse(_levelText.Value, NumberStyles.Integer, CultureInfo.InvariantCulture, out var level)) ChangeLevel(level);
    }

    /// <summary>Changes to the level that has this number for other players.
    /// Only for players of the modified levels, which have numbers of their own.</summary>
    void OnBtnChangeReleaseLevel()
    {
        if (!int.TryParse(_levelText.Value, NumberStyles.Integer, CultureInfo.InvariantCulture, out var level) || Modified is not { } list) return;
        if (DataManager.I.GetReleaseLevelData(LevelGroup.ReleaseMain, level) is not { } row) return;
        ChangeLevel(Enumerable.Range(1, list.Count).FirstOrDefault(place => list.GetLevel(place) == (row.fileGroup, row.fileLevel)));
    }

    void ChangeLevel(int level)
    {
        var request = new Protocol_ChangeLevel.RequestParam { levelID = level };
        ProtocolManager.I.Ask<AResponseParam>(ProtocolID.ChangeLevel, request, _ => PlayerCalls.CallProtocol_GetPlayerRecord(false, _ =>
        {
            _isLevelChanged = true;
            ShowInfo();
        }));
    }

    // ---- lessons

    static IEnumerable<TutorialData> GetLessons(bool isInLevel) =>
        DataManager.I.GetDatas<TutorialData>().Where(row => isInLevel
        == row.conditionType is TutorialConditionType.InGamePlayStart or TutorialConditionType.InGamePlayStartNotMainLevelCategory);

    /// <summary>Lessons that the player has seen are blue, the others red.</summary>
    static string Describe(TutorialData row)
    {
        var color = Player.IsEndedTutorialID(row.ID) ? "blue" : "red";
        return $"<color={color}>{row.behaviorTreePath.Split('/')[^1]}</color>";
    }

    static int GetDisplayLevel(TutorialData row) => row.GetReleaseLevelInfo(DataManager.I).level;

    void OnBtnMoveToNextOutGameTutorial()
    {
        var next = GetLessons(false).GroupBy(GetDisplayLevel).Where(static rows => rows.Key > Player.Level).MinBy(static rows => rows.Key);
        if (Player.LevelGroupID != LevelGroup.ReleaseMain) ToastManager.I.Show("Only available in release mode.");
        else if (next is null) PopupManager.I.ShowMsgBox("Every lesson of the fair lies behind this level.");
        else PopupManager.I.ShowMsgConfirm($"Move to Level {next.Key}?\n{string.Join(", ", next.Select(Describe))}", isSure =>
        {
            if (isSure) ChangeLevel(next.Key);
        });
    }

    void OnBtnShowOutGameTutorialHistory() => ShowList("Lessons of the fair", GetLessons(false));
    void OnBtnShowInGameTutorialHistory() => ShowList("Lessons in levels", GetLessons(true));

    static void ShowList(string title, IEnumerable<TutorialData> lessons) => PopupManager.I.Push(PopupID.BigMsgBox, new UIMsgBox.Param
    {
        Title = title, OKButton = "ok", Contents = string.Join('\n', lessons.Select(static row => $"{Describe(row)}  level : {row.level}")),
    }, hidePrev: false);

    // ---- other buttons

    void OnBtnEpisodePuzzle() => PopupManager.I.Push(PopupID.EpisodePuzzle, Player.MergeData!.currentEpisodeID, hidePrev: false);
    void OnBtnUploadSaveData() => Reports.UploadSaveData();
    void OnBtnCheat() => PopupManager.I.Replace(PopupID.Cheat);

    void OnBtnReset() => PopupManager.I.ShowMsgConfirm("Reset all data?", static isSure =>
    {
        if (!isSure) return;
        NotesKeeper.I.DeleteAll();
        Global.I.RestartApplication();
    });

    // ---- other players of this computer

    /// <summary>Changes to the new player at once.</summary>
    void OnBtnAddID() => PopupManager.I.Push(PopupID.AddID, (Action<string>)Play);

    void OnBtnNextID()
    {
        var ids = NotesKeeper.I.GetUserIDListInfo()!.IDList;
        if (ids.Count < 2) ToastManager.I.Show("Nobody else plays here.");
        else Play(ids[(ids.IndexOf(Global.Notes!.ID) + 1) % ids.Count]);
    }

    static void Play(string id)
    {
        // The account would take the other player's game for its own.
        if (PlatformData.Load().HasAccount)
        {
            ToastManager.I.Show("Sign out first, then change to this player.");
            return;
        }
        NotesKeeper.I.MarkAsSelected(id);
        Global.I.RestartApplication();
    }
}
