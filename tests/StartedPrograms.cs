using System.Runtime.CompilerServices;

static class StartedPrograms
{
    /// What a debugger would reach them by stays in the temporary folder when they are killed.
    [ModuleInitializer]
    internal static void ExpectNoDebugger() => Environment.SetEnvironmentVariable("DOTNET_EnableDiagnostics", "0");
}
