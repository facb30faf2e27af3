namespace Fernwick;

/// <summary>The icon of the season's decoration or of its picture.</summary>
public sealed class UISeasonIcon : AUILobbyIcon
{
    readonly ContentEventType _seasonType = ContentEventType.Decoration;
    Image _icon = null!;
    Node _lock = null!;
    UIMissionBubble _asks = null!;
    ASeasonEvent? _season;

    /// <summary>The next event, if the player has finished this one or if none is running. The icon then counts down to its beginning.</summary>
    ContentsEventData? _next;

    /// <summary>Returns the icon of this type, even if it is hidden.</summary>
    public static UISeasonIcon? Find(ContentEventType type) => World.Current.Root.FindAll<UISeasonIcon>(true).Find(icon => icon._seasonType == type);

    protected override bool IsOpen(PlayerView player)
    {
        var all = Global.SeasonManager.Activated.Where(static season => season.IsStarted && season.IsInTime(GameTimeManager.Now)).ToList();
        _season = all.Find(season => season.EventData.contentEventType == _seasonType);
        // Hide a finished event if another one has something to do.
        if (_season is { IsWhole: true } && _season != (all.Find(static season => !season.IsWhole) ?? all[0])) return false;
        _next = _season?.IsWhole ?? IsBetween ? DataManager.I.FindNextContentsEventData(GameTimeManager.UtcNow) : null;
        return !player.IsAbusingState()
            && (_season is not null || _next?.contentEventType == _seasonType && player.IsOpenContents(_next.contentsType));
    }

    static bool IsBetween => !Array.Exists(DataManager.I.GetAllContentEventDatas(), static row => row.IsInTime(GameTimeManager.Now));

    protected override long GetEndTicks(PlayerView player) => _next?.GetStartTicksInUtc() ?? _season!.EndTicks;
    protected override int GetAlertCount(PlayerView player) => _season?.RewardCount ?? 0;
    protected override bool Invites(PlayerView player) => _season?.Invites is true;

    protected internal override bool IsNew(PlayerView player) => _season?.IsNew is true;

    protected override float GetProgress(PlayerView player)
    {
        if (_next is not null) return -1;
        if (_season is SeasonPicture picture)
            return picture.FrameToWin is { } frame ? Math.Min(1, picture.WinCount / (float)frame.winCount) : -1;
        return _season?.Info!.GetCurrentMissionData().GetPartDone() ?? -1;
    }

    public override void SetInfo(PlayerView player)
    {
        base.SetInfo(player);
        if (Node.Active) (_icon.Picture, _lock.Active) = ((_next ?? _season!.EventData).Icon, _next is not null);
        MarkAlerts(Node.Active && (Sign.AlertCount > 0 || Invites(player)) ? _season!.EventData.alertType : AlertType.Always);
    }

    /// <summary>Marks this alert and clears all others. An event that is over may still have its alert, if the game was closed meanwhile.</summary>
    void MarkAlerts(AlertType marked)
    {
        foreach (var row in DataManager.I.GetAllContentEventDatas())
            if (row.contentEventType == _seasonType && (row.alertType == marked || UIAlertManager.I.IsShowing(row.alertType)))
                UIAlertManager.I.Mark(row.alertType, row.alertType == marked);
    }

    /// <summary>Opens a bubble that tells the next mission.</summary>
    public void Tell(MissionData mission) => _asks.Tell(mission);

    /// <summary>Opens a bubble about a past event that the player has left unfinished.</summary>
    public void TellOfUnfinished(ContentsEventData row) => _asks.Tell(row.Icon, row.mainPopupTitleStrID,
        SeasonSales.FindReturn(row, GameTimeManager.UtcNow) is { } next ? StringDataManager.I.GetString("season.back", next.GetTimeUntilStart())
            : StringDataManager.I.GetString("season.unfinished"));

    public override void OnBtn()
    {
        if (_season is { IsStarted: true } season) PopupManager.I.Push(season.EventData.mainPopupID, season);
        else if (_next is not null) UIMsgModeless.Show(_next.GetAnnouncement(), Node, DirectionFlag.Bottom, "UISeasonIcon.OnBtn");
    }
}
