using System.Collections;
using System.Globalization;
using System.Reflection;

namespace Fernwick;

public sealed partial class PlayData
{
    /// <summary>Fields that are only in the log, and not among the parameters of an event.</summary>
    static readonly HashSet<string> _noParameters =
    [
        nameof(User_Info.ltv_revenue), nameof(inAppPurchase), nameof(LevelPlay.continueType), nameof(LevelPlay.continueExtraMoves),
        nameof(LevelPlay.consumeIndex_rewardedVideoBooster), nameof(LevelPlay.difficulty_endValue), nameof(LevelPlay.difficulty_targetEndMoves),
    ];

    public override string ToString() => levelPlay is not { } play ? nameof(PlayData)
        : $"PlayData - [Group:{play.fileGroupID}, Level:{play.fileLevelID}, Result:{play.tryResult}, ScoreLose:{play.scoreFail}, "
            + $"ScoreWin:{play.scoreClear}, TryDifficultyID:{play.difficulty_tryDifficultyID}]";

    /// <summary>Returns the log as the parameters of an event: a name, its value, the next name, and so on.</summary>
    public string[] ToAnalyticsParameters() => [.. Flatten(this)];

    static IEnumerable<string> Flatten(object part)
    {
        // Reads the fields in the order of their declarations.
        foreach (var field in part.GetType().GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.DeclaredOnly))
        {
            var value = field.GetValue(part);
            if (value is null || _noParameters.Contains(field.Name) || value is IList) continue;
            var parameters = value is string or IConvertible ? [field.Name, Convert.ToString(value, CultureInfo.InvariantCulture)!] : Flatten(value);
            foreach (var text in parameters) yield return text;
        }
    }
}
