namespace Fernwick;

/// <summary>The player's boosters that can still win the level without a move, each on a button. Hidden if there are none.</summary>
public sealed class UIBoostersInHand : Component
{
    /// <summary>Icons in the order of the boosters' IDs, which begin with 1.</summary>
    readonly List<UIRewardIcon> _icons = [];

    public void SetInfo(InGameManager level, List<int> boosterIDs)
    {
        for (var i = 0; i < _icons.Count; i++)
        {
            var (id, icon) = (i + 1, _icons[i]);
            icon.Node.FindUp<UIButton>()!.Node.Active = boosterIDs.Contains(id);
            if (!boosterIDs.Contains(id) || DataManager.I.GetBoosterData(id) is not { } data) continue;
            var count = level.BoosterManager.GetBoosterCount(id);
            icon.SetInfo(new(Picture.Get(data.icon), count > 1 ? $"{count}" : ""));
        }
        Node.Active = boosterIDs.Count > 0;
    }
}
