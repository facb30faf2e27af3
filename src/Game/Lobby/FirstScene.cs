namespace Fernwick;

/// Where the game begins: it shows the first page.
public sealed class FirstScene : Component
{
    protected override void OnStart() => PageManager.I.Push(PageID.InGame, false);
}
