using System.Reflection;
using System.Runtime.CompilerServices;
using Fernwick;

namespace Game.Tests;

/// <summary>Screens listen to objects that live longer. A screen that doesn't stop listening is never freed.</summary>
public sealed class ListenerTests
{
    [Fact]
    public void A_restart_leaves_nothing_of_the_old_game_in_memory()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(12);
        var before = Begin();
        visitor.Wait(5);
        for (var i = 0; i < 10 && before.IsAlive; i++) GC.Collect();
        Assert.False(before.IsAlive);

        [MethodImpl(MethodImplOptions.NoInlining)]
        WeakReference Begin()
        {
            var game = new WeakReference(Global.I);
            CloudLink.ShowRefreshLoading();
            visitor.Until(static () => Visitor.Page == PageID.LoadingRefresh);
            visitor.Until(static () => Visitor.Page == PageID.NewLobby);
            return game;
        }
    }

    [Fact]
    public void Leaving_a_level_leaves_no_listener_behind()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(12);
        PlayOne();
        var first = Count();
        for (var i = 0; i < 3; i++) PlayOne();
        Assert.Equal(first, Count());

        void PlayOne()
        {
            Global.StartInGame_Main(LevelStarts.MakeNextStartInfo()!, null);
            visitor.Until(() => Visitor.Page == PageID.InGame && visitor.Level.State == InGameState.Play);
            visitor.TapBoard();
            visitor.Level.ExitInGame();
            visitor.Until(static () => Visitor.Page == PageID.NewLobby && !UIManager.IsDimmerEnabled());
            visitor.Wait(1);
        }

        // Returns the number of listeners of each event, such as "InGameGoalManager.OnGoalUpdated 1".
        string Count()
        {
            object[] heard = [visitor.World.App, visitor.World.Screen,
                .. visitor.World.Root.FindAll<Component>()
                .Where(static part => part.Node.Name is "Global" || part.GetType().Name.StartsWith("InGame") || part is InGameLogic or Board)];
            return string.Join('\n',
                heard.Distinct().SelectMany(static one => DelegatesOf(one).Select(found => $"{one.GetType().Name}.{found.Name} {found.Count}"))
                .Order());
        }
    }

    static IEnumerable<(string Name, int Count)> DelegatesOf(object one)
    {
        for (var type = one.GetType(); type is not null && type != typeof(object); type = type.BaseType)
            foreach (var field in type.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly))
                if (field.GetValue(one) is Delegate { } heard) yield return (field.Name, heard.GetInvocationList().Length);
    }
}
