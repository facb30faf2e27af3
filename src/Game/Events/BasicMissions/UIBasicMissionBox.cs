namespace Fernwick;

/// <summary>The chest with the reward of a task. A touch shows what is in it.</summary>
public sealed class UIBasicMissionBox : Component
{
    Image _image = null!;
    GameRewardData? _present;

    /// <summary>Returns false if this reward has no chest. The popup then shows the reward itself.</summary>
    public bool SetInfo(BasicMissionBoxSpriteType type, GameRewardData? present)
    {
        _present = present;
        Node.Active = type != BasicMissionBoxSpriteType.None;
        if (Node.Active)
            _image.Picture = Picture.Get(type == BasicMissionBoxSpriteType.PurpleBox ? "rewards/chest_gold_closed" : "rewards/chest_silver_closed");
        return Node.Active;
    }

    void OnBtn()
    {
        if (_present is not null) UIRewardTooltip.Show(_present, Node);
    }
}
