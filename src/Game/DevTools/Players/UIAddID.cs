using System.Globalization;

namespace Fernwick;

/// <summary>Adds a player to this computer: a new player, or a player whose record is loaded for a closer look.</summary>
public sealed class UIAddID : APopup
{
    /// <summary>Group of levels that a new player plays.</summary>
    enum GamePlayMode { Release = 1, Modified = LevelGroup.Modified, ElementTest = LevelGroup.ElementTest }

    static readonly GamePlayMode[] _modes = [GamePlayMode.Release, GamePlayMode.Modified, GamePlayMode.ElementTest];

    InputField _userIDInputField = null!, _startLevel = null!, _userUIDInputField = null!;
    UIToggle _useTutorialToggle = null!;
    Text _gamePlayModeText = null!, _languageText = null!;
    GamePlayMode _gamePlayMode;
    LanguageID _language;

    public override PopupID PopupID => PopupID.AddID;

    protected override void OnUISetInfo()
    {
        (_gamePlayMode, _language) = (GamePlayMode.Release, LanguageID.English);
        ShowChoices();
        _userIDInputField.Focus();
    }

    void ShowChoices() => (_gamePlayModeText.Value, _languageText.Value) = ($"{_gamePlayMode}", $"{_language}");

    void OnBtnGamePlayMode()
    {
        _gamePlayMode = _modes[(Array.IndexOf(_modes, _gamePlayMode) + 1) % _modes.Length];
        ShowChoices();
    }

    void OnBtnLanguage()
    {
        _language = (LanguageID)((int)_language % (Enum.GetValues<LanguageID>().Length - 1) + 1);
        ShowChoices();
    }

    void OnBtnCreateID()
    {
        var id = _userIDInputField.Value.Trim();
        if (id.ToLowerInvariant() is NotesKeeper.GuestUserID or "guest") ToastManager.I.Show("A guest ID cannot be created.");
        else if (id == "") ToastManager.I.Show("Enter an ID.");
        else if (LevelFiles.IsOverAllLevel((int)_gamePlayMode, 1, true)) ToastManager.I.Show("No levels are listed for this mode.");
        else if (NotesKeeper.I.ContainsUserID(id)) ToastManager.I.Show($"This ID already exists\n<color=red>{id}</color>");
        else
        {
            _ = int.TryParse(_startLevel.Value, NumberStyles.Integer, CultureInfo.InvariantCulture, out var level);
            NotesKeeper.I.AddNotes(new() { ID = id, startLevelGroup = (int)_gamePlayMode, startLevel = level,
                isOnTutorial = _useTutorialToggle.CurrState, isOnReleaseLevel = true, languageID = _language });
            DevSettings.I!.LanguageID = _language;
            Confirm(id);
        }
    }

    void OnBtnLoadRecordFromCloud() => RecordImport.Load(_userUIDInputField.Value.Trim(), id =>
    {
        if (id is not null) Confirm(id);
    });

    void Confirm(string id)
    {
        var play = (Action<string>)GetParam()!;
        Pop();
        play(id);
    }
}
