namespace Fernwick;

/// <summary>Shows the colours for the difficulty of a level, and sets its titles.</summary>
public sealed class UIThemeByDifficulty : Component
{
    readonly List<Text> _textTitles = [];
    readonly List<Node> _difficultyNormals = [], _difficultyHards = [], _difficultySuperHards = [];

    public void Set(DisplayDifficultyType type)
    {
        foreach (var node in _difficultyNormals) node.Active = type == DisplayDifficultyType.Normal;
        foreach (var node in _difficultyHards) node.Active = type == DisplayDifficultyType.Hard;
        foreach (var node in _difficultySuperHards) node.Active = type == DisplayDifficultyType.VeryHard;
    }

    public void SetInfo(string title, DisplayDifficultyType type)
    {
        foreach (var text in _textTitles) text.Value = title;
        Set(type);
    }
}
