namespace Fernwick;

public sealed class SingleQuestProgress : ALevelProgress
{
    public override State? Of(PlayerView player) =>
        player.IsOpenContents(ContentsOpenType.SingleQuest) && !player.IsAbusingState() && player.SingleQuest is { isRewarded: false } quest
            ? State.Of(quest) : null;
}
