namespace Fernwick;

/// What a lost level takes with it.
public sealed class UIInGameLostInfo : Component
{
    /// What the try has cost.
    Node _life = null!, _lifeIcon = null!, _ticket = null!;
    Text _lifeText = null!;

    Node _winningStreakRoot = null!, _trophyRoot = null!;
    Text _winningStreakText = null!, _trophyText = null!;
    UILevelIcons _missions = null!;

    /// That gathered things go with the level, because only a win counts them.
    Node _gathered = null!;

    /// Some screens tell of the life in another way.
    readonly bool _showsLife = true;

    /// Whether leaving costs anything of what this tells of.
    public static bool IsLoss(InGameManager level) => level.StartInfo is { beganByItself: false } info
        && (info.isConsumed || GetStreak(level) > 0 || GetTrophies(info) > 0 || LosesGathered(level));

    static bool LosesGathered(InGameManager level) => Global.Player is { } player && Lost(level, player) is var lost
        && Template.Get("UI/Common/LevelIcons").Model.FindAll<ALevelProgress>().Exists(progress => progress.LossOf(lost) > 0);

    static LostLevel Lost(InGameManager level, PlayerView player) => new(level.StartInfo.levelCategoryID, player,
        LevelCalls.AfterMissionsOf(level, player, isOnlyWon: true), LevelCalls.AfterMissionsOf(level, player));

    static int GetStreak(InGameManager level) => level.StartInfo is { useWinningStreak: true } info
        ? WinStreaks.GetCurrWinStreakData(Global.Player, info.levelCategoryID)?.streak ?? 0 : 0;

    static int GetTrophies(InGameStartInfo info) => info.levelCategoryID != LevelCategory.ALLSTARARENA ? 0
        : ArenaRules.GetAllStarArenaTrophyCount(info.tryCount) - ArenaRules.GetAllStarArenaTrophyCount(info.tryCount + 1);

    /// Whether more than a life is at stake.
    public bool SetInfo(InGameManager level)
    {
        var (info, player) = (level.StartInfo, Global.Player);
        var streak = GetStreak(level);
        _life.Active = _showsLife && info.isConsumed;
        _ticket.Active = info.consumeCurrencyType == CurrencyType.Ticket;
        _lifeIcon.Active = !_ticket.Active;
        _lifeText.Key = _ticket.Active ? "lose.ticket" : "lose.life";
        _winningStreakRoot.Active = streak > 0;
        _winningStreakText.Value = StringDataManager.I.GetString("pre_play.popup.main.0.0.desc.1", streak);
        var lostTrophies = GetTrophies(info);
        _trophyRoot.Active = lostTrophies > 0;
        _trophyText.Value = $"–{lostTrophies}";
        var missions = player is null ? 0 : _missions.ShowLoss(Lost(level, player));
        _missions.Node.Active = _gathered.Active = missions > 0;
        Node.Require<RowLayout>().ShrinkToFit();
        return _winningStreakRoot.Active || _trophyRoot.Active || missions > 0;
    }
}
