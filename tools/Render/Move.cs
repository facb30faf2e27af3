using Fernwick;

namespace Render;

/// <summary>Draws one tap on a small board, from the touch to the new pieces. `board` is written as in level files, with a slash between rows;
/// the cell to tap is in brackets.</summary>
sealed class Move(string board)
{
    const float Frame = 1 / 60f;

    public string Covers { get; set; } = "";

    /// <summary>Booster to use on the cell in brackets, in place of the tap.</summary>
    public int Booster { get; set; }

    /// <summary>`Skill`: ID of a skill to use after the tap. `MovesLeft`: wins the level after the tap, with this number of moves left.</summary>
    public int Skill { get; set; }
    public int? MovesLeft { get; set; }

    public byte[] Draw(Vector2 size, float time, int pictures)
    {
        using var world = new World(1);
        world.Screen.Size = size;
        var level = HeadlessGame.OpenBoard(world, hasViews: true);
        level.ResultEvaluator.IsEnabled = false;
        Load(level);
        level.StartInGame(new() { saveResult = false });
        level.Logic.EnabledShuffle = false;
        Strip.ShowWhole(level, size);
        using var strip = new Strip(size, pictures);
        strip.Add(world);
        Begin(level);
        var passed = 0f;
        for (var picture = 1; picture < pictures; picture++)
        {
            for (var due = time * picture / (pictures - 1); passed < due; passed += Frame) world.Step(Frame);
            strip.Add(world);
        }
        return strip.ToPng();
    }

    void Begin(InGameManager level)
    {
        var logic = level.Logic;
        if (Booster != 0)
        {
            logic.Boosters.ReadyBooster(DataManager.I.GetBoosterData(Booster)!);
            logic.Boosters.StartBoosterAnimation(Marked);
            return;
        }
        logic.InputTouch(level.Board.GetWorldPos(Marked));
        if (Skill == 0 && MovesLeft is null) return;

        // Wait until the tap has ended. Only after a first tap do new pieces fall.
        do level.World.Step(Frame);
        while (logic.IsStrictPlayingOrWaiting());
        if (MovesLeft is { } moves)
        {
            level.GoalManager.SetMoveCount(moves);
            level.BonusTime.PreCalculateBonusCoin();
            level.BonusTime.RunSuccessBonusTime();
            return;
        }
        level.SkillManager.SetSkill(Skill);
        level.SkillManager.SkillGaugeEndWorldPos = level.Board.GetWorldPos(level.Board.MaxCoordInView) + Vector2.One;
        level.SkillManager.Skill!.AddSkillPoint(int.MaxValue);
    }

    string[] Rows => board.Split('/', StringSplitOptions.TrimEntries);

    Coord Marked
    {
        get
        {
            for (var i = 0; i < Rows.Length; i++)
                if (Array.FindIndex(Rows[i].Split(' ', StringSplitOptions.RemoveEmptyEntries), static sign => sign[0] == '(') is >= 0 and var x)
                    return new(x, Rows.Length - 1 - i);
            throw new FormatException("No cell stands in brackets.");
        }
    }

    void Load(InGameManager level)
    {
        var text = $"moves 20\ngoal R 99\ncolors R G B Y\nboard\n  {board.Replace("(", "").Replace(")", "").Replace("/", "\n  ")}\n";
        if (Covers != "") text += $"covers\n  {Covers.Replace("/", "\n  ")}\n";
        var faults = new List<Fault>();
        var data = LevelText.Read("board", text, faults);
        if (faults.Count > 0) throw new FormatException(string.Join('\n', faults));
        level.SetLevelDatas(data);
    }
}
