namespace Fernwick;

/// <summary>Explains a contest. Each contest has its own template.</summary>
public sealed class UIContestGuide : APopup
{
    PopupID _guideID = PopupID.None;

    /// <summary>Text with other words before winning streaks are open, and after the last main level; null if the guide has none.</summary>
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
