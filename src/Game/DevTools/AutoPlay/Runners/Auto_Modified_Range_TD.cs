using System.ComponentModel;
using System.Diagnostics;
using System.Globalization;

namespace Fernwick;

/// <summary>Plays only levels whose files differ between two states of the sources in git.</summary>
public sealed class Auto_Modified_Range_TD : Auto_Range_TD
{
    const string DirLevel = "content/Levels/", Ending = ".txt";

    protected override List<LevelNumbers> FindLevels()
    {
        if (Config.releaseOption == AAutoConfig.ReleaseOptionType.RELEASEGROUP)
        {
            Log.Error("AutoPlay", $"Invalid releaseOption: {(int)Config.releaseOption}. Modified config cannot use RELEASEGROUP option.");
            return [];
        }
        var config = (AAC_Modified)Config;
        var levels = ReadLevels(GetDiffFileList(config.gitTarget1, config.gitTarget2)).FindAll(level => level.Fits(config.releaseOption));
        if (levels.Count == 0) Log.Error("AutoPlay", "Auto_Modified failed. No modified level.");
        foreach (var level in levels) Log.Info("AutoPlay", $"Modified level: {level.FileGroup}/{level.FileLevel}");
        return levels;
    }

    /// <summary>Returns the levels whose files are among these paths.</summary>
    internal static List<LevelNumbers> ReadLevels(IEnumerable<string> files)
    {
        var levels = new List<LevelNumbers>();
        foreach (var file in files)
        {
            if (!file.StartsWith(DirLevel, StringComparison.Ordinal) || !file.EndsWith(Ending, StringComparison.Ordinal)) continue;
            if (file[DirLevel.Length..^Ending.Length].Split('/') is not [var group, var level]) continue;
            var hasGroup = int.TryParse(group, CultureInfo.InvariantCulture, out var groupID);
            if (int.TryParse(level, CultureInfo.InvariantCulture, out var levelID) && hasGroup) levels.Add(LevelNumbers.OfFile(groupID, levelID));
            else Log.Error("AutoPlay", $"Invalid file : {file}");
        }
        return levels;
    }

    /// <summary>Returns the files that differ; none if git or one of the states is missing.
    /// Refuses names that begin with a dash, which git would take for options.</summary>
    static string[] GetDiffFileList(string target1, string target2)
    {
        (target1, target2) = (target1.Trim(), target2.Trim());
        if (target1.StartsWith('-') || target2.StartsWith('-')) return [];
        try
        {
            var question = new ProcessStartInfo("git", ["diff", "--name-only", "--no-renames", target1, target2, "--"]);
            (question.WorkingDirectory, question.RedirectStandardOutput) = (Content.Folder, true);
            using var git = Process.Start(question)!;
            var output = git.StandardOutput.ReadToEnd();
            git.WaitForExit();
            return output.Split('\n', StringSplitOptions.RemoveEmptyEntries);
        }
        catch (Win32Exception e)
        {
            Log.Error("AutoPlay", "There is no git that could be asked.", e);
            return [];
        }
    }
}
