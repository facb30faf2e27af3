namespace Fernwick;

/// <summary>Shows how many trophies the round brings if the next try wins it.</summary>
public class UIAllStarArenaTrophyInfo : Component
{
    static readonly string[] _tries = ["common.ui_1st_try", "common.ui_2nd_try", "common.ui_3rd_try"];

    Text? _trophyCountText = null, _tryCountText = null;

    protected override void OnEnable() => SetInfo((Global.Player?.GetUserPlayData(LevelCategory.AllStarArena).loseStreakCount ?? 0) + 1);

    /// <summary>Shows the trophies for this try, and the text that names the try. Late tries have no such text.</summary>
    public void SetInfo(int tryCount)
    {
        if (_trophyCountText is not null) _trophyCountText.Value = Formats.GetCountText(AllStarArenaRules.GetAllStarArenaTrophyCount(tryCount));
        if (_tryCountText is null) return;
        _tryCountText.Value = tryCount <= _tries.Length ? StringDataManager.I.GetString(_tries[tryCount - 1]) : "";
    }
}
