using System.Diagnostics;

namespace Fernwick;

/// <summary>For debugging: writes coloured lines and stack traces into the log.</summary>
public static class DebugEx
{
    public static void Log(object message, string color) => Engine.Log.Info("Debug", $"<color={color}>{message}</color>");

    public static void Log(object message, byte red, byte green, byte blue, byte alpha = 255) =>
        Engine.Log.Info("Debug", Formats.GetColoredText($"{message}", red, green, blue, alpha));

    /// <summary>Each part of the colour is from 0 to 1.</summary>
    public static void Log(object message, float red, float green, float blue, float alpha = 1) =>
        Log(message, (byte)(red * 255), (byte)(green * 255), (byte)(blue * 255), (byte)(alpha * 255));

    public static void LogStackTrace() => Engine.Log.Info("Debug", $"{new StackTrace(1, true)}");
}
