namespace Fernwick;

/// <summary>Commands for the game's look and language, and for settings of this computer.</summary>
public sealed partial class UICheat
{
    Dictionary<string, Func<CheatLine, bool>> SettingCommands => new()
    {
        ["setcountrycode"] = SetCountryCode, ["settutorialon"] = SetTutorialOn, ["changelanguage"] = ChangeLanguage,
        ["changerestheme"] = ChangeResTheme, ["changedataset"] = ChangeDataSet,
        ["setstepuppackagestylecount"] = SetStepUpPackageStyleCount,
    };

    static bool SetCountryCode(CheatLine line)
    {
        if (line.Count < 2) return false;
        Global.ChangeNotes(notes => notes.countryCode = line[1]);
        return true;
    }

    static bool SetTutorialOn(CheatLine line)
    {
        if (line.GetSwitch(1) is not { } isOn) return false;
        Global.ChangeNotes(notes => notes.isOnTutorial = isOn);
        return Note("SetTutorialOn.") && Restart();
    }

    static bool ChangeLanguage(CheatLine line)
    {
        if (line.GetEntry<LanguageID>(1) is not { } language) return false;
        DevSettings.I!.LanguageID = language;
        Global.ChangeNotes(notes => notes.languageID = language);
        return Note("ChangeLanguage.") && Restart();
    }

    /// <summary>Sets the theme. With 0, the theme follows the calendar again.</summary>
    static bool ChangeResTheme(CheatLine line)
    {
        if (line.GetNumber(1) is not { } theme || theme < 0 || theme == DevSettings.I!.ResourceThemeID) return false;
        DevSettings.I.ResourceThemeID = theme;
        return Restart();
    }

    static bool ChangeDataSet(CheatLine line) => line.Count > 1 && ABTestManager.I.ChangeDataSet(line[1]);

    /// <summary>Sets the constant `stepUpPackageStyleCount` until the game ends.</summary>
    static bool SetStepUpPackageStyleCount(CheatLine line)
    {
        if (line.GetNumber(1) is not { } count || count < 1) return false;
        var constants = Json.JsonToObject<ConstData>(Json.ObjectToJson(ConstDataManager.I.Data))!;
        constants.stepUpPackageStyleCount = count;
        ConstDataManager.I = new(constants);
        return true;
    }

    /// <summary>Restarts the game after this frame, so that the console can finish its work.</summary>
    static bool Restart()
    {
        World.Current.Post(static () => Global.I.RestartApplication());
        return true;
    }
}
