namespace Fernwick;

/// Sounds, music, how levels are played, and the ways to help, to a new start and out of the game.
public sealed class UIOutGameOption : APopup
{
    Text _versionText = null!;
    UIToggle _impatientInputToggle = null!, _useDifficultyToggle = null!, _notifyToggle = null!;

    /// Not every server keeps the record safe elsewhere.
    Node _accounts = null!;

    /// Only who has played side by side, or before signing in, has others.
    Node _games = null!;

    /// The languages take the place of the settings.
    Node _panel = null!, _languages = null!;

    public override PopupID PopupID => PopupID.OutGameOption;

    protected override void OnUIInit()
    {
        _impatientInputToggle.OnBtnClicked += static isOn => Global.ChangeNotes(notes => notes.impatientInput = isOn);
        _useDifficultyToggle.OnBtnClicked += static isOn => Global.ChangeNotes(notes => notes.useDifficulty = isOn);
        _notifyToggle.OnBtnClicked += static isOn => Global.ChangeNotes(notes => notes.isOnNotify = isOn);
        foreach (var language in DataManager.I.GetAllLocalizationData())
            ButtonOf(language.languageID)?.Active = language.release;
        ButtonOf((LanguageID)LocalSaveManager.I.GetInt(LocalSaveManager.Key.LANGUAGE))?.Find("tick")?.Active = true;
    }

    protected override void OnUISetInfo()
    {
        _versionText.Value = StringDataManager.I.GetString("common.ui.build_version", GameBuild.ApplicationVersion);
        _impatientInputToggle.Select(Global.Notes?.impatientInput ?? true);
        _useDifficultyToggle.Select(Global.Notes?.useDifficulty ?? true);
        _notifyToggle.Select(Global.Notes?.isOnNotify ?? true);
        ShowAccounts();
        _games.Active = CloudLink.I is { OtherGames.Count: > 0 };
        ShowLanguages(false);
    }

    /// None is that of this computer.
    Node? ButtonOf(LanguageID language) => _languages.Find($"{language}".ToLowerInvariant());

    void ShowAccounts()
    {
        var buttons = _accounts.FindAll<UIAccountButton>();
        foreach (var button in buttons) button.Node.Active = button.IsOffered;
        _accounts.Active = buttons.Exists(static button => button.IsOffered);
    }

    void OnBtnHelp() => PopupManager.I.Push(PopupID.Help);
    void OnBtnOtherGames() => PopupManager.I.Push(PopupID.OtherGames);
    void OnBtnAboutTheGame() => PopupManager.I.Push(PopupID.AboutTheGame);
    void OnBtnLanguages() => ShowLanguages(true);
    void ShowLanguages(bool isShown) => (_panel.Active, _languages.Active) = (!isShown, isShown);

    /// From the languages back to the settings.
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

    /// The game begins anew in it.
    void OnBtnLanguage(LanguageID language)
    {
        LocalSaveManager.I.SetInt(LocalSaveManager.Key.LANGUAGE, (int)language);
        Global.I.RestartApplication();
    }

    void OnBtnRestartApp() => Global.I.RestartApplication();

    void OnBtnQuit() => PopupManager.I.Replace(PopupID.OutGameQuitConfirm);
}
