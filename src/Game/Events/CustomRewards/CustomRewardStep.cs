namespace Fernwick;

public sealed class CustomRewardStep : ALobbyStep
{
    public override IEnumerator<Wait> Process()
    {
        if (Global.Player is { } player && UICustomRewardIcon.HasPresents(player))
            yield return Wait.For(ShowNew(World.Root.FindAll<UICustomRewardIcon>(true).FirstOrDefault(), PopupID.CustomReward));
    }
}
