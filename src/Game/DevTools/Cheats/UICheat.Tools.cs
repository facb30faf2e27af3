using System.Globalization;
using System.Reflection;

namespace Fernwick;

/// <summary>Commands that show how the game works inside, or help with tests.</summary>
public sealed partial class UICheat
{
    Dictionary<string, Func<CheatLine, bool>> ToolCommands => new()
    {
        ["showpopup"] = line => line.GetEntry<PopupID>(1) is { } popup && Show(popup),
        ["showautopopup"] = _ => CanPlayItself() && Show(PopupID.Auto) && Note("ShowAutoPopup."),
        ["autouicomponent"] = AutoUIComponent,
        ["settimescale"] = SetTimeScale, ["changetargetframerate"] = ChangeTargetFrameRate, ["showfps"] = ShowFPS,
        ["printatlasusage"] = PrintAtlasUsage, ["printobjectcount"] = PrintObjectCount, ["printanalytics"] = PrintAnalytics,
        ["checkdiskspace"] = CheckDiskSpace, ["showsynctoast"] = ShowSyncToast, ["add100log"] = static _ => LogScheduler.I.isTestMode = true,
        ["uploadsavedata"] = static _ => Reports.UploadSaveData(), ["uploadsnapshot"] = static _ => Reports.UploadSnapshot(),
        ["sendmessagebyname"] = SendMessageByName, ["sendmessagebytype"] = SendMessageByType,
        ["forcederror"] = ForceError, ["forcedanr"] = ForceANR, ["forcedquit"] = ForceQuit,
    };

    // ---- screens

    /// <summary>Opens a popup. Closes it again if it needs values that only its usual opener gives.</summary>
    static bool Show(PopupID popup)
    {
        if (popup is PopupID.None or PopupID.Cheat || !World.Current.Resources.Exists($"UI/Screens/Popup/{popup}")) return false;
        var (hasFailed, thread) = (false, Environment.CurrentManagedThreadId);
        Log.Written += Note;
        PopupManager.I.Push(popup, hidePrev: false);
        Log.Written -= Note;
        if (hasFailed && PopupManager.I.Contains(popup)) PopupManager.I.Pop(popup);
        return !hasFailed;

        void Note(LogEntry entry) => hasFailed |= entry.Level == LogLevel.Error && Environment.CurrentManagedThreadId == thread;
    }

    /// <summary>Returns false while lessons are on, because lessons would stop an automatic player.</summary>
    static bool CanPlayItself()
    {
        if (Global.Notes is { isOnTutorial: false }) return true;
        Log.Error("Cheat", "Auto-play cannot be used by a user whose tutorials are on");
        return false;
    }

    /// <summary>Starts or stops the preset that the line names. Without a name, shows the list of all presets.</summary>
    static bool AutoUIComponent(CheatLine line)
    {
        if (!CanPlayItself() || line.GetSwitch(2, true) is not { } isOn) return false;
        if (line.Count == 1) return !PopupManager.I.Contains(PopupID.AutoUI) && Show(PopupID.AutoUI);
        if (!isOn) return AutoUI.StopAutoUI();
        return DataManager.I.GetData<AutoUIData>(line[1]) is { } preset && AutoUI.ExecuteAutoUI(preset, 3, 1);
    }

    // ---- time

    bool SetTimeScale(CheatLine line)
    {
        if (line.Count < 2 || !float.TryParse(line[1], NumberStyles.Float, CultureInfo.InvariantCulture, out var scale)) return false;
        if (!float.IsFinite(scale) || scale < 0) return false;
        World.Clock.Scale = scale;
        return true;
    }

    bool ChangeTargetFrameRate(CheatLine line)
    {
        if (line.GetNumber(1) is not { } rate || rate < 1) return false;
        World.App.FrameRate = rate;
        return Note($"ChangeTargetFrameRate : {rate}");
    }

    static bool ShowFPS(CheatLine line)
    {
        if (line.GetSwitch(1, true) is not { } isOn || UIManager.I.DevelopCanvas.Node.Find("fps") is not { } display) return false;
        display.Active = isOn;
        return true;
    }

    // ---- counts and lists

    /// <summary>Counts all nodes, or those with this name.</summary>
    bool PrintObjectCount(CheatLine line)
    {
        var name = line.Count > 1 ? line[1] : "";
        Tell($"{(name == "" ? "Object Count" : name)} : {Count(World.Root, name)}");
        return true;
    }

    static int Count(Node node, string name)
    {
        var count = name == "" || node.Name == name ? 1 : 0;
        foreach (var child in node.Children) count += Count(child, name);
        return count;
    }

    /// <summary>Logs which pictures are shown, and where.</summary>
    static bool PrintAtlasUsage(CheatLine line)
    {
        var page = PageManager.I.GetCurrPageData()!;
        Log.Info("Cheat", $"page:{page.PageID}, popup:{string.Join(",", page.Popups.Select(static popup => $"{popup.PopupID}"))}");
        var shown = UIManager.I.Node.FindAll<Image>(false).Where(static image => image.Picture is not null);
        foreach (var images in shown.GroupBy(static image => image.Picture!.Path).OrderBy(static images => images.Key))
            Log.Info("Cheat", $"{images.Key} ({string.Join(", ", images.Select(static image => image.Node.Path).Distinct())})");
        return true;
    }

    static bool PrintAnalytics(CheatLine line)
    {
        AnalyticsListing.PrintAllEvent();
        AnalyticsListing.PrintRecommendedEventName();
        return true;
    }

    bool CheckDiskSpace(CheatLine line)
    {
        var folder = Path.GetFullPath(World.Find<KeyValueStore>() is { Folder: not "" } store ? store.Folder : ".");
        Tell($"available storage:{new DriveInfo(folder).AvailableFreeSpace / 1_000_000}");
        Log.Info("Cheat", $"[Storage]pertPath:{folder}");
        return true;
    }

    static void Tell(string text)
    {
        Log.Info("Cheat", text);
        ToastManager.I.Show(text);
    }

    static bool ShowSyncToast(CheatLine line)
    {
        if (line.GetSwitch(1, true) is not { } isOn) return false;
        DevSettings.I!.ShowSyncToast = isOn;
        return Note($"ShowSyncToast : {isOn}");
    }

    // ---- calls of a button's method by its name

    static bool SendMessageByName(CheatLine line)
    {
        if (line.Count < 3) return false;
        if (FindNode(World.Current.Root, line[1]) is not { } node)
        {
            Log.Error("Cheat", $"[Cheat]SendMessageByName:Object({line[1]}) not found");
            return false;
        }
        return node.Components.ToArray().Count(component => Send(component, line[2])) > 0;
    }

    static Node? FindNode(Node node, string name)
    {
        if (node.Name == name && node.IsActive) return node;
        foreach (var child in node.Children) if (FindNode(child, name) is { } found) return found;
        return null;
    }

    static bool SendMessageByType(CheatLine line)
    {
        if (line.Count < 3) return false;
        var found = World.Current.Root.FindAll<Component>(false).Find(component => component.GetType().Name == line[1]);
        if (found is not null) return Send(found, line[2]);
        Log.Error("Cheat", $"[Cheat]SendMessageByType:GameObject Type({line[1]}) not found");
        return false;
    }

    /// <summary>Calls a method of the component by its name. Only methods for touches can be called: their names begin with "OnBtn".</summary>
    static bool Send(Component component, string name)
    {
        const BindingFlags Own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;
        if (!name.StartsWith("OnBtn", StringComparison.Ordinal) || component.GetType().GetMethod(name, Own, []) is not { } method) return false;
        method.Invoke(component, null);
        return true;
    }

    // ---- the game in trouble: an error, a game that doesn't answer, and a crash

    static bool ForceError(CheatLine line)
    {
        Log.Error("Cheat", "forcederror");
        return true;
    }

    static bool ForceANR(CheatLine line)
    {
        Thread.Sleep(TimeSpan.FromSeconds(line.GetNumber(1) ?? 10));
        return true;
    }

    static bool ForceQuit(CheatLine line)
    {
        Environment.FailFast("forcedquit");
        return false;
    }
}
