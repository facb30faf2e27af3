namespace Fernwick;

public sealed class CustomRewardStep : ALobbyStep
{
    public override bool HasPrize => Global.Player is { } player && UICustomRewardIcon.HasPresents(player);

    public override IEnumerator<Wait> Process()
    {
        if (HasPrize && MaySettle)
            yield return Wait.For(ShowNew(World.Root.FindAll<UICustomRewardIcon>(true).FirstOrDefault(), PopupID.CustomReward));
    }
}
