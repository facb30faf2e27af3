namespace Fernwick;

/// <summary>The skill that helps in a level, as a box; hidden if there is none. A touch explains it.</summary>
public sealed class UISkillBox : Component
{
    public const string Path = "UI/Screens/Page/InGame/SkillInfoSkillIcon/";

    Node? _box;

    public void SetInfo(int skillID)
    {
        Node.Active = skillID != 0;
        _box?.Destroy();
        _box = skillID == 0 ? null : Template.Get(Path + skillID).Instantiate(World, Node);
    }

    void OnBtn() => UIMsgModeless.Show(StringDataManager.I.GetString("all_star_arena.guide.skill"), Node, DirectionFlag.Bottom, nameof(UISkillBox));
}
