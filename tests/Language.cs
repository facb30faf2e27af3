using System.Globalization;
using System.Runtime.CompilerServices;

static class Language
{
    /// <summary>Tests write and read numbers, and their games speak English, whatever the machine's language is.</summary>
    [ModuleInitializer]
    internal static void IsNobodysOwn()
    {
        CultureInfo.CurrentCulture = CultureInfo.CurrentUICulture = CultureInfo.InvariantCulture;
        CultureInfo.DefaultThreadCurrentCulture = CultureInfo.DefaultThreadCurrentUICulture = CultureInfo.InvariantCulture;
        // The game reads these variables where no culture is known.
        foreach (var name in new[] { "LC_ALL", "LC_MESSAGES", "LANG" }) Environment.SetEnvironmentVariable(name, null);
    }
}
