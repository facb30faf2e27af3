namespace Fernwick;

/// <summary>Logs how hard a level starts, and why.</summary>
public sealed partial class LevelDifficulty
{
    public void LogStart(InGameStartInfo info)
    {
        var play = Global.Player?.GetUserPlayData(info.levelCategoryID) ?? new();
        var (group, level) = Global.Player is { UseReleaseLevel: true } ? (info.releaseLevelGroupID, info.releaseLevel) : (0, 0);
        Log.Info("Level", $"""
            StartInGame.
            ReleaseLevelGroupID : {group}
            ReleaseLevel : {level}
            FileLevelGroupID : {info.fileLevelGroupID}
            FileLevel : {info.fileLevelID}
            TryDifficultyID : {info.tryDifficultyID}
            TryDifficultyIndex : {info.tryDifficultyIndex}
            DynamicDifficultyID : {info.dynamicDifficultyID}
            ClearStreakCount : {play.winStreakCount}
            FailStreakCount : {play.loseStreakCount}
            ClearStreakScore : {play.winStreakScore}
            HardClearStreakScore : {play.hardClearStreakScore}
            FailStreakScore : {play.loseStreakScore}
            ClearStreakID : {play.clearStreakID}
            HardClearStreakID : {play.hardClearStreakID}
            FailStreakID : {play.failStreakID}
            AbsolutLogicPurchaseID : {play.absoluteLogicPurchaseID}
            AbsolutLogicAccessTimeID : {play.absoluteLogicAccessTimeID}
            AccessTimeDiff : {play.accessTimeDiff}
            EarlySpawnMoveCount : {EarlySpawnMoveCount}
            InitPieceConnection : {InitPieceConnectionPermyriad}
            PowerUpLineDirBlockerTarget : {PowerUpLineDirBlockerTargetPermyriad}
            DefaultPieceInitRate : {OfPieces(static info => info.initRate)}
            DefaultPieceEarlySpawnChance : {OfPieces(static info => info.earlySpawnChance)}
            DefaultPieceSpawnChance : {OfPieces(static info => info.spawnChance)}
            SkillID : {info.inGameSkillID}
            WinningStreakStatus : {info.winStreakDataID}
            """);
        Log.Info("Level", $"CountryCode : {Global.Notes?.countryCode}");

        string OfPieces(Func<SpawnInfo, int> weightOf) =>
            string.Join(", ", Logic.Spawner.SpawnInfos.Where(static info => info.isPiece).Select(weightOf));
    }
}
