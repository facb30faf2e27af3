using System.Runtime.CompilerServices;

static class StartedPrograms
{
    /// <summary>Without this setting, killed programs leave files for debuggers in the temporary folder.</summary>
    [ModuleInitializer]
    internal static void ExpectNoDebugger() => Environment.SetEnvironmentVariable("DOTNET_EnableDiagnostics", "0");
}
