namespace Fernwick;

/// <summary>Shows what the player loses with a level.</summary>
public sealed class UIInGameLostInfo : Component
{
    /// <summary>Picture of the life or the ticket that the try has cost, or of the moves that are left of a continue.</summary>
    Image _currencyIcon = null!;
    Text _descText = null!, _movesText = null!;

    RowLayout _things = null!;
    Node _winningStreakRoot = null!, _trophyRoot = null!;
    Text _winningStreakText = null!, _trophyText = null!;
    UILevelIcons _missions = null!;

    /// <summary>The heading for what would be lost, or for what a win would bring.</summary>
    Node _stake = null!;
    public bool HasStake => _stake.Active;

    /// <summary>Returns true if leaving the level costs anything that is shown here.</summary>
    public static bool IsLoss(InGameManager level) => !level.IsUntouched && level.StartInfo is { beganByItself: false } info
        && (IsFareLost(info) || HasExtraMoves(level) || GetStreak(level) > 0 || GetTrophies(info) > 0 || LosesGathered(level));

    /// <summary>Returns true if a win would bring back the life or ticket that the level has cost.
    /// False if all lives have come back meanwhile.</summary>
    public static bool IsFareLost(InGameStartInfo info) =>
        info.isConsumed && (Global.Player is not { } player || LevelFare.Of(info.consumeCurrencyType)?.MissingNow(player) is not <= 0);

    /// <summary>Returns true if moves of a continue are left.</summary>
    static bool HasExtraMoves(InGameManager level) => level.GoalManager is { ContinueCount: > 0, MoveCount: > 0 };

    static bool LosesGathered(InGameManager level) => Global.Player is { } player && LostBy(level, player) is var lost
        && Template.Get("UI/Common/LevelIcons").Model.FindAll<ALevelProgress>().Exists(progress => progress.CountLoss(lost) > 0);

    /// <summary>Returns what the player would lose by leaving now.</summary>
    public static LostLevel LostBy(InGameManager level, PlayerView player) => new(level.StartInfo.levelCategoryID, player,
        LevelCalls.PreviewWin(level, player, isOnlyWon: true), LevelCalls.PreviewWin(level, player));

    static int GetStreak(InGameManager level) => level.StartInfo is { useWinningStreak: true } info
        ? Global.Player?.Record.GetStreakAtStake(info.levelCategoryID) ?? 0 : 0;

    static int GetTrophies(InGameStartInfo info) => info.levelCategoryID != LevelCategory.AllStarArena ? 0
        : AllStarArenaRules.GetAllStarArenaTrophyCount(info.tryCount) - AllStarArenaRules.GetAllStarArenaTrophyCount(info.tryCount + 1);

    /// <summary>Shows what the player would lose. Returns true if the player must confirm giving up:
    /// for a streak, trophies, or progress with `WarnsOfLoss`.</summary>
    public bool SetInfo(InGameManager level)
    {
        var (info, player) = (level.StartInfo, Global.Player);
        var streak = GetStreak(level);
        ShowFare(level);
        _winningStreakRoot.Active = streak > 0;
        _winningStreakText.Value = StringDataManager.I.GetString("pre_play.popup.main.0.0.desc.1", $"{streak} → 0");
        var lostTrophies = GetTrophies(info);
        _trophyRoot.Active = lostTrophies > 0;
        _trophyText.Value = $"–{lostTrophies}";
        var missions = player is null ? [] : _missions.ShowLoss(LostBy(level, player));
        _missions.Node.Active = player is not null && !_missions.IsEmpty;
        var isLoss = _winningStreakRoot.Active || _trophyRoot.Active;
        _stake.Active = isLoss || _missions.Node.Active;
        _stake.Require<Text>().Key = isLoss ? "lose.at_stake" : "lose.gathered";
        _things.ShrinkToFit();
        return _winningStreakRoot.Active || _trophyRoot.Active || missions.Exists(static mission => mission.WarnsOfLoss);
    }

    void ShowFare(InGameManager level)
    {
        var (info, isLost) = (level.StartInfo, IsFareLost(level.StartInfo));
        var (icon, text) = (isLost, info.consumeCurrencyType) switch
        {
            (false, _) when HasExtraMoves(level) => ("ui/move_plate", "level_quit.desc_moves"),
            (false, CurrencyType.Ticket) => (info.IsUnlimited ? "rewards/unlimited_tickets" : "ui/ticket", "level_quit.ticketTimed"),
            (false, _) => (info.IsUnlimited ? "rewards/unlimited_hearts" : "ui/heart", "level_quit.lifeTimed"),
            (_, CurrencyType.Ticket) => ("ui/ticket_broken", "level_quit.desc_ticket"),
            _ => ("ui/heart_broken", "level_quit.desc"),
        };
        _currencyIcon.Picture = Picture.Get(icon);
        _descText.Key = text;
        _movesText.Value = !isLost && HasExtraMoves(level) ? $"{level.GoalManager.MoveCount}" : "";
    }
}
