using System.Runtime.CompilerServices;

namespace Game.Tests;

static class Threads
{
    /// Games that are played at full speed side by side keep the threads busy that the cloud needs.
    [ModuleInitializer]
    internal static void AreEnough() => ThreadPool.SetMinThreads(100, 100);
}
