namespace Fernwick;

/// The way out of a level, with a tip to read: into the next one, which is its parameter, or back to the fair.
public sealed class UILoadingOutGame : APage
{
    /// It consoles, and is true only where levels get easier after a loss.
    const string AfterLoss = "tip.easier";

    /// It reminds those who let energy pile up, once a day.
    const string Island = "tip.island";
    const int MuchEnergy = 150;

    /// Seconds for the tip. Any touch or key goes on at once.
    float _minDuration = 1.2f;

    Text _tipText = null!;

    public override PageID PageID => PageID.LoadingOutGame;
    protected override bool OnUIBtnEscape() => true;

    protected override void OnUIEnable() => Global.TemporaryInfoManager.lobbyTutorialPlayCount = 0;

    protected override void OnUISetInfo()
    {
        if (Global.Notes is not { } notes) return;
        if (notes.useDifficulty && World.Get<InGameManager>().ResultID == ResultID.Fail)
        {
            _tipText.Value = StringDataManager.I.GetString(AfterLoss);
            return;
        }
        if (IsIslandForgotten(notes))
        {
            Global.ChangeNotes(static notes => notes.islandTipDay = Today);
            _tipText.Value = StringDataManager.I.GetString(Island, Global.Player!.GetEnergy());
            return;
        }
        var tips = StringDataManager.I.GetDictionary("tip")?.Where(static tip => tip.Key is not (AfterLoss or Island))
            .Select(static tip => tip.Value).ToArray() ?? [];
        if (tips.Length == 0) return;
        notes.lastLoadingTipIndex = (int)((uint)(notes.lastLoadingTipIndex + 1) % tips.Length);
        NotesKeeper.I.SaveNotes();
        _tipText.Value = tips[notes.lastLoadingTipIndex];
    }

    static int Today => Calendar.LocalDayOf(GameTimeManager.UtcNow);

    static bool IsIslandForgotten(PlayerNotes notes) =>
        notes.islandTipDay != Today && Global.Player is { IsBuildingIsland: true } player && player.GetEnergy() >= MuchEnergy;

    protected override void OnUIPushAfterFade() => StartRoutine(Process());

    IEnumerator<Wait> Process()
    {
        var level = World.Get<InGameManager>();
        level.Stop();
        World.App.TidyMemory();
        var (input, end) = (World.Input, World.Clock.Now + _minDuration);
        while (World.Clock.Now < end && !input.WentDown && input.Keys.Count == 0) yield return Wait.NextFrame;
        if (GetParam() is InGameStartInfo next) Global.StartInGame_Main(next, _ => OpenLobby());
        else OpenLobby();
    }

    /// Whatever was refused, the fair is open.
    void OpenLobby()
    {
        World.Get<InGameManager>().Disable();
        OutGameManager.I.Enable();
        if (PageManager.I.Contains(PageID.NewLobby)) PageManager.I.PopUntil(PageID.NewLobby, true);
        else PageManager.I.Replace(PageID.NewLobby, true);
    }
}

public sealed partial class PlayerNotes
{
    /// Of the player's calendar, when a tip last spoke of the island.
    public int islandTipDay;
}
