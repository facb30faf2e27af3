namespace Fernwick;

/// <summary>The wish of the day: thanks for one that is done, and a bubble at its icon for a new one.</summary>
public sealed class WishStep : ALobbyStep
{
    public override IEnumerator<Wait> Prepare()
    {
        // On the way to the next level, a window introduces wishes only while it is an `Opening`. After that, this bubble introduces them.
        if (FindNew() is { } wish && (IsMet || Visit.Coming == Coming.Next && !IsOpening(Opens)) && World.Root.Find<UIWishIcon>() is { } icon)
            TellBeside(icon, () =>
            {
                if (Global.Notes!.ShowRefreshSingleQuest(wish.UID)) icon.Tell(wish);
            });
        yield break;
    }

    protected override IEnumerable<Announcement> Announce(PlayerView player)
    {
        var isDone = player.GetOpenWish() is { } wish && wish.IsAchieved();
        if (!IsMet && (isDone ? IsOpening(Opens) : FindNew() is not null)) yield return Introduce(Opens, Show);
        if (!isDone) yield break;
        if (!player.GetOpenWish()!.IsTold()) yield return new(AnnouncementKind.Prize, Show);
        // The next wish can't come until this reward is collected.
        yield return HandOver(static () => UIWish.Claim(static () => { }));
    }

    static IEnumerator<Wait> Show()
    {
        Global.Player!.GetOpenWish()?.TakeNewsOfEnd();
        return Show(PopupID.SingleQuest);
    }

    /// <summary>Returns a wish that the player has not read yet, if there are levels to play for it.</summary>
    static PlayerRecord.MissionData? FindNew() => Global.Player is { } player && !player.IsOverAllLevel() && player.GetOpenWish() is { } wish
        && !wish.IsAchieved() && Global.Notes!.ShowRefreshSingleQuest(wish.UID) ? wish : null;
}
