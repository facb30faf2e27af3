using Fernwick;

namespace Game.Tests;

static class TabPages
{
    const float Distance = 2000;

    /// <summary>Shows all pages of the screen's tabs side by side, so that each gets its layout and covers no other.</summary>
    public static void Spread(Node screen)
    {
        foreach (var tabs in screen.FindAll<UITabPageController>())
            foreach (var (index, page) in tabs.Pages.Index())
            {
                page.Active = true;
                page.Place(new(index * Distance, 0));
            }
    }
}
