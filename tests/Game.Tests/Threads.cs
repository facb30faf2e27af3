using System.Runtime.CompilerServices;

namespace Game.Tests;

static class Threads
{
    /// <summary>Games that are played at full speed side by side keep the threads busy that the cloud needs.</summary>
    [ModuleInitializer]
    internal static void AreEnough() => ThreadPool.SetMinThreads(100, 100);
}
