namespace Fernwick;

/// <summary>The developers' console. Its commands change the player, the level, the clock and more. The game goes on behind the console.</summary>
public sealed partial class UICheat : APopup
{
    const int MostLines = 10;

    /// <summary>Lines that were typed before, the newest first. The list is kept until the program ends.</summary>
    sealed class History : List<string>;

    readonly Dictionary<string, Func<CheatLine, bool>> _commands;
    InputField _cheatInput = null!;
    UICheatList _cheatList = null!;
    Node _dev = null!;

    /// <summary>Index in `Lines` of the line that the input field shows; -1 for none.</summary>
    int _currHistoryIndexForInput = -1;

    public UICheat() =>
        _commands = new([.. LevelCommands, .. ClockCommands, .. SettingCommands, .. EventCommands,
            .. ContestCommands, .. MergeCommands, .. ToolCommands]);

    public override PopupID PopupID => PopupID.Cheat;

    History Lines => World.GetOrMake<History>();

    protected override void OnUIInit()
    {
        _cheatInput.Changed += OnValueChanged;
        _cheatInput.Submitted += ExecuteCheat;
    }

    protected override void OnUISetInfo()
    {
        _cheatList.SetInfo(this, Lines, "");
        _cheatInput.Focus();
        _dev.Active = PageManager.I.GetCurrPageData()?.Page is UINewLobby;
    }

    /// <summary>Called when a popup over the console has closed, for example an error message.</summary>
    protected override void OnUIRegainFocus(PopupID fromPopupID) => _cheatInput.Focus();

    protected override void OnUpdate()
    {
        if (PopupManager.I.GetCurrPopupData()?.Popup != this) return;
        var keys = World.Input.Keys;
        for (var i = 0; i < keys.Count; i++)
        {
            if (keys[i].Key == Key.Up) ShowLine(_currHistoryIndexForInput + 1);
            if (keys[i].Key == Key.Down) ShowLine(_currHistoryIndexForInput - 1);
        }
    }

    /// <summary>Called for the arrow keys: shows an older or newer line in the input field.</summary>
    void ShowLine(int index)
    {
        if (index < 0 || index >= Lines.Count) return;
        _cheatInput.Value = Lines[index];
        _currHistoryIndexForInput = index;
    }

    /// <summary>Filters the list by the first word.</summary>
    void OnValueChanged(string text)
    {
        _currHistoryIndexForInput = -1;
        if (text == "" || text[0] != ' ') _cheatList.SetInfo(this, Lines, text.Split(' ')[0]);
    }

    /// <summary>Called when a line is chosen from the list. The developer can still add to it.</summary>
    internal void Select(string line)
    {
        _cheatInput.SetSilently(line);
        _cheatInput.Focus();
    }

    void OnBtnExecute() => ExecuteCheat(_cheatInput.Value);

    void OnBtnDev() => PopupManager.I.Replace(PopupID.LobbyDev);

    void ExecuteCheat(string text)
    {
        var words = text.Split(' ', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
        if (words.Length == 0) return;
        var line = new CheatLine(words);
        if (DataManager.I.GetCheatData(line.Command) is not { } row) Refuse("Invalid cheat");
        else if (!UICheatList.IsOffered(row)) Refuse("Cheat of different category");
        else if (Protocol_Cheat.Knows(line.Command)) RequestCheat(text, line);
        else if (_commands.GetValueOrDefault(line.Command)?.Invoke(line) is true) Finish(line, text);
        else Refuse("Invalid cheat");
    }

    /// <summary>Logs what the command has done, and returns true.</summary>
    static bool Note(string deed)
    {
        Log.Info("Cheat", $"Cheat {deed}");
        return true;
    }

    static void Refuse(string message) => PopupManager.I.ShowMsgBox(message);

    /// <summary>Adds the line to the history, and raises `CheatExecuted`, so that screens update themselves.</summary>
    void Finish(CheatLine line, string text)
    {
        Lines.Remove(text);
        Lines.Insert(0, text);
        if (Lines.Count > MostLines) Lines.RemoveAt(MostLines);
        _cheatInput.Value = "";
        EventManager.I.CallEvent(new EventParam.CheatExecuted(line.Command, text));
    }

    void RequestCheat(string text, CheatLine line)
    {
        var request = new Protocol_Cheat.RequestParam { cheat = text };
        ProtocolManager.I.Ask<Protocol_Cheat.ResponseParam>(ProtocolID.Cheat, request, _ =>
        {
            Finish(line, text);
            if (line.Command == "receivereward")
                UIReward.Show("receivereward", Protocol_Cheat.FindReward(line)!, new() { Box = RewardBoxType.Bingo1 });
            // Restart, so that everything fits the new level or island.
            if (line.Command is "changelevel" or "changeepisode") Global.I.RestartApplication();
        }, static _ => Refuse("Invalid cheat"));
    }

    protected override bool OnPlayAuto(AutoPlayData autoPlayData)
    {
        OnBtnClose();
        return true;
    }
}
