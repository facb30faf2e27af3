namespace Fernwick;

/// <summary>The page that leads out of a level, into the next one (its parameter) or back to the fair. It shows tips.</summary>
public sealed class UILoadingOutGame : APage
{
    const string Folder = "UI/Screens/Misc/Tip";

    /// <summary>Tip after a lost level: levels get easier after a loss. Not shown if the player has turned this help off (`useDifficulty`).</summary>
    const string AfterLoss = "Easier";

    /// <summary>Tip for players with much unused energy, at most once a day.</summary>
    const string Island = "Island";
    const int MuchEnergy = 150;
    const float SlideSeconds = 0.3f;

    /// <summary>Seconds for which `AfterLoss` and `Island` are shown. All other tips have their times in the table.</summary>
    float _minDuration = 1.6f;

    /// <summary>For testers: index of the tip that is always shown; -1 for none.</summary>
    int _testTipIndex = -1;

    /// <summary>The box for tips, hidden if there is none to show, and the node in it that holds them.</summary>
    Node _bubble = null!, _tips = null!;

    /// <summary>Everything on this page but the sky.</summary>
    readonly List<Node> _passing = [];

    /// <summary>The tips that are shown this time.</summary>
    LoadingTipData _row = new();
    Node? _shown;

    public override PageID PageID => PageID.LoadingOutGame;
    protected override bool OnUIBtnEscape() => true;

    protected override void OnUIEnable() => Global.TemporaryInfoManager.lobbyTutorialPlayCount = 0;

    protected override void OnUISetInfo()
    {
        _shown?.Destroy();
        _shown = null;
        _row = ChooseTips();
        if (_row.tipResources.Length > 0) Show(_row.tipResources[0]);
        ShowParts();
    }

    LoadingTipData ChooseTips()
    {
        if (Global.Notes is not { } notes) return new();
        if (DataManager.I.GetDatas<LoadingTipData>().ElementAtOrDefault(_testTipIndex) is { } tested) return tested;
        var result = World.Get<InGameManager>().ResultID;
        if (notes.useDifficulty && result == ResultID.Fail) return Only(AfterLoss);
        if (IsIslandForgotten(notes))
        {
            Global.ChangeNotes(static notes => notes.islandTipDay = Calendar.Today);
            return Only(Island);
        }
        // Each tip comes once: reading a tip again would only delay the player.
        var rows = DataManager.I.GetDatas<LoadingTipData>();
        var next = Array.FindIndex(rows, Math.Min(notes.lastLoadingTipIndex + 1, rows.Length), static row => row.IsFor(Global.Player?.Level ?? 1));
        if (next < 0) return new();
        Global.ChangeNotes(notes => notes.lastLoadingTipIndex = next);
        return rows[next];

        LoadingTipData Only(string tip) => new() { tipResources = [tip], tipDurations = [_minDuration] };
    }

    /// <summary>Slides the tip in and the previous one out.</summary>
    void Show(string resource)
    {
        var (before, width) = (_shown, _tips.Rect!.Size.X);
        _shown = Template.Get($"{Folder}/{resource}").Instantiate(World, _tips);
        if (resource == Island) _shown.Find<Text>()!.Value = StringDataManager.I.GetString("tip.island", CountEnergyAtFair(Global.Player!));
        if (before is null) return;
        before.MoveAnchoredTo(new(-width, 0), SlideSeconds).Ease(Ease.InOutQuad).OnComplete(before.Destroy);
        _shown.Rect!.AnchoredPosition = new(width, 0);
        _shown.MoveAnchoredTo(Vector2.Zero, SlideSeconds).Ease(Ease.InOutQuad);
    }

    protected override void OnUpdate() => ShowParts();

    /// <summary>Hides everything but the sky while the curtain is drawn and a popup is open, such as the one before the next level.</summary>
    void ShowParts()
    {
        var isSeen = !PageManager.I.IsCurtainDrawn || PopupManager.I.GetStackCount() == 0;
        foreach (var part in _passing) part.Active = isSeen && (part != _bubble || _shown is not null);
    }

    static bool IsIslandForgotten(PlayerNotes notes) =>
        notes.islandTipDay != Calendar.Today && Global.Player is { IsBuildingIsland: true } player && CountEnergyAtFair(player) >= MuchEnergy;

    /// <summary>Returns the player's energy, with the energy of won levels that the fair has not credited yet.</summary>
    static int CountEnergyAtFair(PlayerView player) => Refillable.Energy.CountNow(player) + player.RemainObtainedEnergy;

    protected override void OnUIPushAfterFade() => StartRoutine(Process());

    IEnumerator<Wait> Process()
    {
        var level = World.Get<InGameManager>();
        level.Stop();
        World.App.TidyMemory();
        yield return Wait.For(ProcessTips());
        if (GetParam() is InGameStartInfo next) Global.StartInGame_Main(next, _ => OpenLobby());
        else OpenLobby();
    }

    /// <summary>Shows the tips in turn, until any touch or key.</summary>
    IEnumerator<Wait> ProcessTips()
    {
        for (var i = 0; i < _row.tipResources.Length; i++)
        {
            if (i > 0) Show(_row.tipResources[i]);
            var end = World.Clock.Now + _row.tipDurations[i];
            while (World.Clock.Now < end)
            {
                if (World.Input.WentDown || World.Input.Keys.Count > 0) yield break;
                yield return Wait.NextFrame;
            }
        }
    }

    /// <summary>Opens the fair. Also called if the next level can't be started.</summary>
    void OpenLobby()
    {
        World.Get<InGameManager>().Disable();
        OutGameManager.I.Enable();
        var isFairSeen = !GrandCarnivalStep.LeadsBack;
        // On the way to the next level, the fair stays hidden behind the curtain until it has something to show.
        if (isFairSeen && Global.TemporaryInfoManager.wayOn is WayOn.Level or WayOn.Card && Global.Player is { LastLobbyUpdateTicks: > 0 })
        {
            PageManager.I.DrawCurtain();
            isFairSeen = false;
        }
        if (PageManager.I.Contains(PageID.NewLobby))
        {
            PageManager.I.PopUntil(PageID.NewLobby, fade: isFairSeen);
            return;
        }
        Global.TemporaryInfoManager.isBack = Global.Player is { LastLobbyUpdateTicks: > 0 };
        PageManager.I.Replace(PageID.NewLobby, fade: isFairSeen);
    }
}

public sealed partial class PlayerNotes
{
    /// <summary>Day of the player's calendar on which the tip about the island was last shown.</summary>
    public int islandTipDay;
}
