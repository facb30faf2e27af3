namespace Fernwick;

/// Where the game begins: its first picture stands while the rest is made.
public sealed class FirstScene : Component
{
    protected override void OnStart() => PageManager.I.Push(PageID.Intro, false);
}
