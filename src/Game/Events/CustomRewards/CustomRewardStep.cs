namespace Fernwick;

public sealed class CustomRewardStep : ALobbyStep
{
    protected override IEnumerable<Announcement> Announce(PlayerView player)
    {
        if (UICustomRewardIcon.HasPresents(player))
            yield return new(AnnouncementKind.Prize, static () => Show(PopupID.CustomReward)) { Icon = World.Root.Find<UICustomRewardIcon>() };
    }
}
