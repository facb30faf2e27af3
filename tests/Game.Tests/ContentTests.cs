using System.Runtime.CompilerServices;
using Fernwick;

namespace Game.Tests;

public class ContentTests
{
    /// Authored files name types of loaded assemblies.
    static ContentTests() => RuntimeHelpers.RunModuleConstructor(typeof(Common).Module.ModuleHandle);

    [Fact]
    public void Everything_authored_is_sound() => Assert.Empty(TemplateCheck.Run(Resources.In("ResourceTheme/1", "")));
}
