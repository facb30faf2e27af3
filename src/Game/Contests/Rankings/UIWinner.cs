namespace Fernwick;

/// One of the first three, above the other ranks.
public sealed class UIWinner : Component
{
    Image _portrait = null!;
    Text _txtNickName = null!;
    Text? _txtScore = null;
    TweenAnimation _appear = null!;

    public void SetInfo(UIScrollLeaderBoardListUnitData? data)
    {
        Node.Active = data is not null;
        if (data is null) return;
        _portrait.Picture = Portraits.Of(data.ID);
        _txtNickName.Value = data.NickName ?? "";
        _txtScore?.SetNumber(data.Score, "#,0");
    }

    /// Someone new stands here.
    public void Appear()
    {
        _appear.Restart();
        World.Sounds.Play("sfx_common_complete");
    }
}
