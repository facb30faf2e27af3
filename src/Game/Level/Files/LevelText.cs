using System.Security.Cryptography;
using System.Text;

namespace Fernwick;

/// <summary>Reads the text of a level, and reports mistakes with file, line and cell. `docs/levels.md` explains the format.</summary>
public sealed partial class LevelText
{
    const string Hole = "#", Any = ".", Empty = "_";
    static readonly string[] _drawingNames = ["board", "covers", "covers2", "first", "after", "boosters", "portals"];

    /// <summary>IDs of all elements by their names.</summary>
    static readonly Lazy<Dictionary<string, int>> _elementIDs = new(ListElements);

    /// <summary>The signs that all levels share.</summary>
    static readonly Lazy<LevelText> _common = new(() => new("Levels/signs.txt", File.ReadAllText(Content.FileOf("Levels/signs.txt")), []));

    /// <summary>The element that a sign in a drawing stands for.</summary>
    sealed record Sign(int ID, List<string>? Params);

    readonly record struct Statement(int Line, string Word, string Rest);
    readonly record struct Row(int Line, string[] Signs);

    readonly string _file;
    readonly List<Fault> _faults = [];
    readonly List<Statement> _statements = [];
    readonly Dictionary<string, List<Row>> _drawings = [];
    readonly Dictionary<string, Sign> _signs;

    /// <summary>Adds all mistakes to `faults`. A level with any of them must not be used.</summary>
    public static InGameLevelData_Editor Read(string file, string text, List<Fault> faults)
    {
        var reader = new LevelText(file, text, _common.Value._signs);
        var level = reader.MakeLevel();
        level.briefData!.UID = Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(text.ReplaceLineEndings("\n"))))[..12];
        faults.AddRange(_common.Value._faults);
        faults.AddRange(reader._faults.OrderBy(fault => fault.Place.Line));
        return level;
    }

    LevelText(string file, string text, Dictionary<string, Sign> knownSigns)
    {
        _file = file;
        _signs = new(knownSigns);
        Split(text);
        foreach (var statement in _statements) if (statement.Word == "sign") ReadSign(statement);
    }

    /// <summary>Splits the text into statements, which begin at the left edge, and drawings, whose lines are indented below their name.</summary>
    void Split(string text)
    {
        List<Row>? drawing = null;
        var number = 0;
        foreach (var whole in text.Split('\n'))
        {
            number++;
            var line = whole.Split("//")[0].TrimEnd();
            if (line == "") continue;
            var words = line.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
            if (char.IsWhiteSpace(line[0]))
            {
                if (drawing is null) Complain(number, "An indented line belongs to a drawing, and there is none above it.");
                else drawing.Add(new(number, words));
                continue;
            }
            drawing = null;
            if (!_drawingNames.Contains(words[0])) _statements.Add(new(number, words[0], line[words[0].Length..].Trim()));
            else if (!_drawings.TryAdd(words[0], drawing = [])) Complain(number, $"There is a drawing '{words[0]}' already.");
        }
    }

    void Complain(int line, string message) => _faults.Add(new(new(_file, line), message));

    // ---- statements

    InGameLevelData_Editor MakeLevel()
    {
        var brief = new InGameLevelSubData_Brief { moveCount = 0 };
        var property = new InGameLevelSubData_Property();
        var notes = new InGameLevelSubData_Editor();
        foreach (var statement in _statements)
        {
            switch (statement.Word)
            {
                case "sign": break;
                case "moves": brief.moveCount = ReadCount(statement.Line, statement.Rest); break;
                case "goal": ReadGoal(statement, brief); break;
                case "colors": ReadColors(statement, property); break;
                case "spawn": ReadSpawn(statement, property); break;
                case "status": notes.status = ReadStatus(statement); break;
                case "description": notes.description = statement.Rest; break;
                case "tags": notes.tagList.AddRange(statement.Rest.Split(',', StringSplitOptions.TrimEntries)); break;
                case "copied": ReadCopied(statement, notes); break;
                default:
                    Complain(statement.Line, $"'{statement.Word}' is none of moves, goal, colors, spawn, sign, status, description, tags, copied, "
                        + $"{string.Join(", ", _drawingNames)}.");
                    break;
            }
        }
        if (!Says("moves")) Complain(1, "The level does not say how many moves it has: 'moves 25'.");
        if (!Says("goal")) Complain(1, "The level has no goal: 'goal R 20'.");
        if (property.GetPieceColorCount() == 0) Complain(1, "The level has no colors: 'colors R G B Y'.");

        var board = MakeBoard();
        var level = new InGameLevelData_Editor
        {
            editorData = notes,
            briefData = brief,
            propertyData = property,
            boardData = board,
            boardCover2Data = MakeSecondCovers(board),
            firstSpawnData = MakeFirstSpawns(),
            afterClearData = MakeAfterClear(board),
        };
        if (_faults.Count == 0)
        {
            CheckGoals(level);
            CheckColors(level);
            CountGoalsOfAll(level);
        }
        // Don't report the problem of a level that is marked as invalid: its author knows the problem, and can still play the level.
        if (_faults.Count == 0 && notes.status == InGameLevelDataStatus.None && level.IsInvalidLevel(out var problem)) Complain(1, problem!);
        return level;
    }

    bool Says(string word) => _statements.Exists(statement => statement.Word == word);

    int ReadCount(int line, string text)
    {
        if (int.TryParse(text, out var count) && count > 0) return count;
        Complain(line, $"'{text}' is no number above 0.");
        return 1;
    }

    InGameLevelDataStatus ReadStatus(Statement statement)
    {
        if (statement.Rest == "invalid") return InGameLevelDataStatus.Invalid;
        Complain(statement.Line, $"'{statement.Rest}' is no status: 'status invalid' keeps the level out of releases.");
        return InGameLevelDataStatus.None;
    }

    /// <summary>Reads a line like "copied 1/12 2026-05-30".</summary>
    void ReadCopied(Statement statement, InGameLevelSubData_Editor notes)
    {
        if (statement.Rest.Split('/', ' ') is [var group, var level, var day] && int.TryParse(group, out var groupID)
            && int.TryParse(level, out var number) && DateOnly.TryParseExact(day, "yyyy-MM-dd", out var date))
            notes.AddLevelCopyHistoryData(groupID, number).addedTicks = date.ToDateTime(default).Ticks;
        else Complain(statement.Line, $"'{statement.Rest}' is no level and day: 'copied 1/12 2026-05-30'.");
    }

    void ReadGoal(Statement statement, InGameLevelSubData_Brief brief)
    {
        var end = statement.Rest.LastIndexOf(' ');
        if (end < 0)
        {
            Complain(statement.Line, "A goal is an element and how many of it, or 'all': 'goal R 20'.");
            return;
        }
        var (name, count) = (statement.Rest[..end], statement.Rest[(end + 1)..]);
        if (FindElement(statement.Line, name) is not { } goal) return;
        if (brief.goalDataList?.Exists(other => GroupOf(other.ID) == GroupOf(goal.ID)) is true)
            Complain(statement.Line, $"'{name}' is a goal already.");
        if (count == "all") brief.AddGoalData(new() { ID = goal.ID, goalType = GoalType.AllInView });
        else brief.AddGoalData(new() { ID = goal.ID, count = ReadCount(statement.Line, count) });
    }

    /// <summary>Returns the ID of the group goal that the element counts for, or its own ID.</summary>
    static int GroupOf(int elementID) => ElementResManager.GetElementResource(elementID)?.GroupGoalID is > 0 and var group ? group : elementID;

    /// <summary>Checks that each goal can be reached. Only power-ups need no source: the player makes them.</summary>
    void CheckGoals(InGameLevelData_Editor level)
    {
        var goals = ElementsOf(level)
            .SelectMany(static id => ElementResManager.GetElementResource(id)?.offspringData.possibleGoals ?? []).ToHashSet();

        foreach (var statement in _statements)
        {
            if (statement.Word != "goal" || FindElement(statement.Line, statement.Rest[..statement.Rest.LastIndexOf(' ')]) is not { } goal) continue;
            if (!goals.Contains(goal.ID) && !ElementIDs.IsPowerUpID(goal.ID)) Complain(statement.Line, "Nothing in the level brings this goal.");
        }
    }

    /// <summary>Checks that the level has all colours that its elements need: otherwise only power-ups could clear them.</summary>
    void CheckColors(InGameLevelData_Editor level)
    {
        foreach (var element in ElementsOf(level).Select(ElementResManager.GetElementResource).OfType<AElement>())
            foreach (var color in element.GetNeededColors().Distinct())
                if (color != PieceColorType.None && !level.propertyData!.ContainsElement(ElementIDs.PieceColorTypeToID(color)))
                    Complain(_statements.Find(static statement => statement.Word == "colors").Line, $"'{element.ElementName}' needs {color}, too.");
    }

    /// <summary>Returns all elements that lie on the boards of the level or fall in.</summary>
    static HashSet<int> ElementsOf(InGameLevelData_Editor level)
    {
        var elements = new HashSet<int>(level.propertyData!.baseElementSpawnDataList!.Select(static row => row.ID));
        foreach (var board in new[] { level.boardData!, level.boardCover2Data!, level.firstSpawnData! })
            foreach (var cell in board.cellDataList) elements.UnionWith([cell.baseElementID, cell.coverElementID]);
        return elements;
    }

    /// <summary>Sets the numbers of "all" goals, because they are shown before the level. If an element covers several cells, its goal gets the type
    /// `Count`: `AllInView` would count each of the cells.</summary>
    static void CountGoalsOfAll(InGameLevelData_Editor level)
    {
        foreach (var goal in level.briefData!.goalDataList!)
        {
            if (goal.goalType != GoalType.AllInView) continue;
            goal.count = CountIn(level.boardData!, goal.ID) + CountIn(level.boardCover2Data!, goal.ID);
            if (ElementResManager.GetElementResource(goal.ID)!.MakeCoordOffsetList(1).Count > 1) goal.goalType = GoalType.Count;
            else goal.count += CountIn(level.firstSpawnData!, goal.ID);
        }
    }

    /// <summary>Counts the elements for this goal, such as all parts of a film strip.
    /// The ID of a group counts all its variants, any other ID only one variant.</summary>
    static int CountIn(InGameLevelSubData_Board board, int goalID)
    {
        return board.cellDataList.Sum(cell => (Counts(cell.baseElementID) ? 1 : 0) + (Counts(cell.coverElementID) ? 1 : 0));

        bool Counts(int elementID) => elementID == goalID || GroupOf(elementID) == goalID;
    }

    void ReadColors(Statement statement, InGameLevelSubData_Property property)
    {
        foreach (var name in statement.Rest.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            if (FindElement(statement.Line, name) is not { } piece) continue;
            if (ElementIDs.IsPieceID(piece.ID)) property.AddBaseElementSpawnData(new() { ID = piece.ID, chance = 100 });
            else Complain(statement.Line, $"'{name}' is no plain piece.");
        }
    }

    /// <summary>Reads a line like "spawn stone pot: chance 300, interval 2, off 0 8".</summary>
    void ReadSpawn(Statement statement, InGameLevelSubData_Property property)
    {
        var parts = statement.Rest.Split(':');
        if (FindElement(statement.Line, parts[0]) is not { } element) return;
        var row = new InGameLevelSubData_Property.BaseElementSpawnData { ID = element.ID, chance = 100 };
        property.AddBaseElementSpawnData(row);
        if (!Falls(element.ID)) Complain(statement.Line, $"'{parts[0]}' does not fall: it would close the column that it is to come from.");
        if (parts.Length == 1) return;
        foreach (var option in parts[1].Split(',', StringSplitOptions.TrimEntries))
        {
            var words = option.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            var values = Array.ConvertAll(words[Math.Min(1, words.Length)..], word => int.TryParse(word, out var value) ? value : -1);
            switch (words)
            {
                case ["chance", _] when values[0] >= 0: row.chance = values[0]; break;
                case ["interval", _] when values[0] >= 0: row.interval = values[0]; break;
                case ["stage", _] when values[0] > 0: row.stage = values[0]; break;
                case ["min", _] when values[0] >= 0: row.minOnScreen = values[0]; break;
                case ["max", _] when values[0] >= 0: row.maxOnScreen = values[0]; break;
                case ["group", _] when values[0] > 0: row.groupID = values[0]; break;
                case ["off", _, ..] when values.All(x => x is >= 0 and < Board.WidthMax): row.offXList = [.. values]; break;
                case ["limitByGoal"]: row.limitByGoal = true; break;
                case ["counts", var what] when Enum.TryParse<SpawnMinMaxOnScreenType>(what, out var type): row.minMaxOnScreenType = type; break;
                default:
                    Complain(statement.Line, $"'{option}' is none of chance N, interval N, stage N, min N, max N, group N, off X X, limitByGoal, "
                        + $"counts {string.Join('|', Enum.GetNames<SpawnMinMaxOnScreenType>())}.");
                    break;
            }
        }
        if (StageFault(element.ID, row.stage) is { } fault) Complain(statement.Line, fault);
    }

    // ---- elements

    /// <summary>Reads a line like "sign ^ = cannon (up), remote 3 2, order 1 2" or "sign tA = red letter, alphabet A".</summary>
    void ReadSign(Statement statement)
    {
        var parts = statement.Rest.Split('=', StringSplitOptions.TrimEntries);
        if (parts is not [{ Length: > 0 } letters, var definition] || char.IsAsciiDigit(letters[^1]) || letters is Hole or Any or Empty)
        {
            Complain(statement.Line, "A sign is written like this: 'sign C = crate'. It ends with no digit: digits are stages.");
            return;
        }
        var words = definition.Split(',', StringSplitOptions.TrimEntries);
        if (FindElement(statement.Line, words[0]) is not { } element) return;
        var param = words.Length == 1 ? null : ReadParam(statement.Line, element.ID, words[1..]);
        if (!_signs.TryAdd(letters, new(element.ID, param is null ? null : [param.ToJsonWithTypeHintName()])))
            Complain(statement.Line, $"'{letters}' stands for something already.");
    }

    AElementParam? ReadParam(int line, int elementID, string[] options)
    {
        AElementParam? param = null;
        foreach (var option in options)
        {
            var words = option.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            var counts = words.Skip(1).Select(word => int.TryParse(word, out var count) ? count : -1).ToList();
            var isCounts = counts.Count > 0 && !counts.Contains(-1);
            if (words is ["alphabet", var letter] && Enum.TryParse<AlphabetID>(letter, out var alphabetID))
                param = new EP_Alphabet { alphabetID = alphabetID };
            else if (words is ["remote", ..] && isCounts) param = new EP_RemoteGoal { remoteGoalCountList = counts };
            else if (words is ["order", ..] && isCounts && param is EP_RemoteGoal remote) remote.remoteGoalOrderList = counts;
            else Complain(line, $"'{option}' is none of alphabet A, remote N N, order N N.");
        }
        if (param is null || ElementResManager.GetElementResource(elementID)?.GetElementParamIDList()?.Contains(param.ElementParamID) is true)
            return param;
        Complain(line, $"The element takes no {param.ElementParamID}.");
        return null;
    }

    /// <summary>Returns the element with this name, or with this sign that all levels share; 0 if there is none.</summary>
    internal static int FindElementID(string name) =>
        _common.Value._signs.TryGetValue(name, out var sign) ? sign.ID : _elementIDs.Value.GetValueOrDefault(name);

    /// <summary>Returns the sign that all levels share for this element, or null.</summary>
    internal static string? SignOf(int elementID) =>
        _common.Value._signs.FirstOrDefault(sign => sign.Value is { Params: null, ID: var id } && id == elementID).Key;

    /// <summary>Finds an element by its sign, name or number. Reports a mistake and returns null if there is none.</summary>
    Sign? FindElement(int line, string name)
    {
        name = name.Trim();
        if (_signs.TryGetValue(name, out var sign)) return sign;
        if (_elementIDs.Value.TryGetValue(name, out var id) || int.TryParse(name, out id) && _elementIDs.Value.ContainsValue(id))
            return new(id, null);
        Complain(line, $"There is no element '{name}'.");
        return null;
    }

    static bool Falls(int elementID) =>
        ElementResManager.GetElementResource(elementID) is ABaseElement element && element.IsReal() && element.IsValidFalling();

    static string? StageFault(int elementID, int stage)
    {
        var count = ElementResManager.GetElementResource(elementID)!.GetStageDataCount();
        return stage >= 1 && stage <= count ? null : $"There is no stage {stage}, the element has {count}.";
    }

    static Dictionary<string, int> ListElements()
    {
        var ids = new Dictionary<string, int>(StringComparer.OrdinalIgnoreCase);
        foreach (var path in Resources.Plain.List("Element"))
            if (int.TryParse(path.Split('_')[^1], out var id) && ElementResManager.GetElementResource(id) is { } element)
                ids.TryAdd(element.ElementName, id);
        return ids;
    }
}
