namespace Fernwick;

/// <summary>The settings: sounds, music, and how levels are played.
/// Also has the buttons for help, for a restart and for the end of the game.</summary>
public sealed class UIOutGameOption : APopup
{
    /// <summary>Number of taps on the version after which the country of this computer is reported, for tests.</summary>
    const int TouchesToReport = 25;

    /// <summary>The version. A touch also shows the IDs of the player and of the level that comes next.</summary>
    Text _versionText = null!;
    int _versionTouches;
    UIToggle _impatientInputToggle = null!, _useDifficultyToggle = null!, _notifyToggle = null!;

    /// <summary>Buttons for accounts, if the server has any.</summary>
    Node _accounts = null!;
    Text _accountsTitle = null!;

    /// <summary>Button to the saved games, if there are any (`OtherGames`).</summary>
    Node _games = null!;

    /// <summary>`_panel`: the settings. `_languages`: the list of languages, shown in place of the settings.</summary>
    Node _panel = null!, _languages = null!;

    public override PopupID PopupID => PopupID.OutGameOption;

    protected override void OnUIInit()
    {
        _impatientInputToggle.OnBtnClicked += static isOn => Global.ChangeNotes(notes => notes.impatientInput = isOn);
        _useDifficultyToggle.OnBtnClicked += static isOn => Global.ChangeNotes(notes => notes.useDifficulty = isOn);
        _notifyToggle.OnBtnClicked += static isOn => Global.ChangeNotes(notes => notes.isOnNotify = isOn);
        foreach (var language in DataManager.I.GetAllLocalizationData())
            ButtonOf(language.languageID)?.Active = language.release;
        ButtonOf((LanguageID)LocalSaveManager.I.GetInt(LocalSaveManager.Key.Language))?.Find("tick")?.Active = true;
    }

    protected override void OnUISetInfo()
    {
        _versionTouches = 0;
        _versionText.Value = Version;
        _impatientInputToggle.Select(Global.Notes?.impatientInput ?? true);
        _useDifficultyToggle.Select(Global.Notes?.useDifficulty ?? true);
        _notifyToggle.Select(Global.Notes?.isOnNotify ?? true);
        ShowAccounts();
        _games.Active = CloudLink.I is not null && OtherGames.All.Count > 0;
        ShowLanguages(false);
    }

    static string Version => StringDataManager.I.GetString("common.ui.build_version", GameBuild.ApplicationVersion);

    void OnBtnVersion()
    {
        _versionText.Value = $"{Version}\nUserUID : {Global.Player?.UserUID}\nLevelPlayUID : {Global.Player?.Record.levelPlayUID}";
        if (++_versionTouches == TouchesToReport) CrashReporter.I.Tell("Options", $"Country Code : {Global.Notes?.countryCode}");
    }

    /// <summary>Returns the button of a language; `None` is that of this computer.</summary>
    Node? ButtonOf(LanguageID language) => _languages.Find($"{language}".ToLowerInvariant());

    void ShowAccounts()
    {
        var buttons = _accounts.FindAll<UIAccountButton>();
        foreach (var button in buttons) button.Node.Active = button.IsOffered;
        _accounts.Active = buttons.Exists(static button => button.IsOffered);
        if (CloudLink.I?.Providers.SignedInWith is [var provider, ..])
            _accountsTitle.Value = StringDataManager.I.GetString("setting.account_game", provider);
    }

    void OnBtnHelp() => PopupManager.I.Push(PopupID.Help);
    void OnBtnOtherGames() => PopupManager.I.Push(PopupID.OtherGames);
    void OnBtnAboutTheGame() => PopupManager.I.Push(PopupID.AboutTheGame);
    void OnBtnLanguages() => ShowLanguages(true);
    void ShowLanguages(bool isShown) => (_panel.Active, _languages.Active) = (!isShown, isShown);

    /// <summary>Goes back from the list of languages to the settings, or else closes the popup.</summary>
    public override void OnBtnClose()
    {
        if (_languages.Active) ShowLanguages(false);
        else base.OnBtnClose();
    }

    protected override bool OnUIBtnEscape()
    {
        OnBtnClose();
        return true;
    }

    /// <summary>Restarts the game in this language.</summary>
    void OnBtnLanguage(LanguageID language)
    {
        LocalSaveManager.I.SetInt(LocalSaveManager.Key.Language, (int)language);
        OnBtnRestartApp();
    }

    /// <summary>Restarts the game, and leads back to the fair, also in the first levels, which a start would otherwise open.</summary>
    void OnBtnRestartApp()
    {
        var isBack = LevelStarts.CountBeforeFair(Global.Player!) > 0;
        Global.I.RestartApplication();
        Global.TemporaryInfoManager.isBack = isBack;
    }

    void OnBtnQuit() => PopupManager.I.Replace(PopupID.OutGameQuitConfirm);
}
