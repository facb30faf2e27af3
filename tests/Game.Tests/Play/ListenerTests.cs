using System.Reflection;
using System.Runtime.CompilerServices;
using Fernwick;

namespace Game.Tests;

/// Screens come and go, what they listen to stays: whoever forgets to stop listening is kept for ever.
public sealed class ListenerTests
{
    [Fact]
    public void Nothing_of_a_game_stays_behind_when_it_begins_anew()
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
    public void No_listener_stays_behind_when_a_level_is_left()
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

        // Who listens to whom: "InGameGoalManager.OnGoalUpdated 1".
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
