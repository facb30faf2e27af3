namespace Fernwick;

/// How a contest works. Each has a template of its own.
public sealed class UIContestGuide : APopup
{
    PopupID _guideID = PopupID.None;

    /// What it says otherwise before winning streaks are open, and to who has won all levels of the road.
    Text? _changing = null;
    string _words = "", _wordsBeforeStreaks = "", _wordsAfterRoad = "";

    public override PopupID PopupID => _guideID;

    protected override void OnUISetInfo()
    {
        if (_changing is null || Global.Player is not { } player) return;
        _changing.Key = player.IsOverAllLevel() ? _wordsAfterRoad
            : player.IsOpenContents(ContentsOpenType.WinningStreak) ? _words : _wordsBeforeStreaks;
    }
}
