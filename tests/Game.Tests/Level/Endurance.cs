using Fernwick;

namespace Game.Tests;

/// <summary>Plays random levels with everything that a player may take along. A `Referee` checks the rules.</summary>
sealed class Endurance(string player, bool isFast, bool hasAnyRecords = false)
{
    HeadlessGame? _game;

    /// <summary>Returns what went wrong, with the level as text; null if all went well.</summary>
    public string? Play(ulong seed)
    {
        var text = RandomLevel.Write(seed);
        using var errors = new Errors();
        try
        {
            _game ??= new(player, isFast);
            Play(LevelText.Read("random", text, []), seed, new(seed));
            if (errors.Messages.Count == 0) return null;
            return $"Seed {seed}: {errors.Messages[0]}\n{text}";
        }
        catch (InvalidOperationException e)
        {
            // Don't use a broken game for the next level.
            _game!.Dispose();
            _game = null;
            return $"Seed {seed}: {e.Message} {string.Join(' ', errors.Messages.Take(1))}\n{text}";
        }
    }

    void Play(InGameLevelData_Editor level, ulong seed, Rng random)
    {
        var manager = _game!.Manager;
        _game.Start(level, seed, MakeStart(random, isFast));
        var referee = new Referee(manager);
        if (hasAnyRecords) ChangeRecords(manager.Board, random);
        while (_game.Step())
        {
            referee.IsTrying = _game.World.Find<AAutoPlayer>() is Auto_InGame_Thinking { IsTrying: true };
            // Use no boosters for the thinking player: they would change the board for which the next moves are planned.
            if (referee.Look() && player != HeadlessGame.ThinkingPlayer && random.Range(0, 10) == 0) UseBooster(manager, random);
        }
    }

    /// <summary>Changes the records of blockers at random, as somebody may write them one day.
    /// Blockers that create others keep their records.</summary>
    static void ChangeRecords(Board board, Rng random)
    {
        foreach (var element in board.Elements)
        {
            if (element is not BE_Common { GenerateElementInfoList.Count: 0 } blocker) continue;
            for (var i = 0; blocker.GetStageDataAt(i) is { } stage; i++)
            {
                (stage.falling, stage.spreadStage) = (random.Range(0, 2) == 0, random.Range(0, 2));
                stage.jumpTypeForNonFalling = (JumpType)random.Range(0, 2);
                stage.elementGenerateType = (ElementGenerateType)random.Range(0, 3);
                stage.generateByHitStage_ID = _products[random.Range(0, _products.Length)];
            }
        }
    }

    static readonly int[] _products = [ElementIDs.PowerUpArea, 10001, 10006, 10011, 10019, 100003, 100031];

    static InGameStartInfo MakeStart(Rng random, bool isFast)
    {
        var start = new InGameStartInfo
        {
            impatientInput = !isFast && random.Range(0, 2) == 0, combination2 = random.Range(0, 2) == 0, spawnAlphabet = random.Range(0, 4) == 0,
            inGameSkillID = random.Range(0, 3) == 0 ? 1 : 0,
            useWinningStreak = true, winStreakDataID = random.Range(0, 8) is < 4 and var id ? id : 0,
        };
        if (random.Range(0, 3) == 0)
            start.prePlayBoosterInfos = [new() { boosterType = (PrePlayBoosterType)random.Range(1, 4), count = random.Range(1, 4) },
                new() { boosterType = PrePlayBoosterType.Color, count = 1 }];
        return start;
    }

    static void UseBooster(InGameManager manager, Rng random)
    {
        var boosters = DataManager.I.GetDatas<BoosterData>();
        if (!manager.Logic.Boosters.ReadyBooster(boosters[random.Range(0, boosters.Length)])) return;
        var cells = manager.Board.CellsInView;
        if (!manager.InputController.Touch_ReadyBoosterMode(cells[random.Range(0, cells.Count)].Coord)) manager.Logic.Boosters.CancelReadyBooster();
    }
}
