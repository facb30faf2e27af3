namespace Fernwick;

/// <summary>Destroys the chimney of a roof first, and then the roof, which may leave other covers behind.</summary>
public sealed class CEDA_Roof : CEDA_LongAnimation
{
    readonly float _coreDestroyBeforeDelay = 0.25f;
    readonly Dictionary<Coord, (int elementID, int stage)> _leftBehind = [];

    public override bool DieAfterAction => true;
    ElementView_Roof? RoofView => Element.View as ElementView_Roof;

    protected override void PreAction()
    {
        _leftBehind.Clear();
        if (Element is CE_Common { Cover2Type: Cover2Type.CanUse } common) foreach (var (coord, info) in common.GenerateCover2InfoDict)
            _leftBehind[coord] = info;
        RoofView?.PlayRoofCoreReadyDestroyAnim();
        Element.View?.ResetSortingLayer();
        StartRoutine(DestroyCore());
    }

    IEnumerator<Wait> DestroyCore()
    {
        yield return Wait.Seconds(_animationDuration - _coreDestroyBeforeDelay);
        RoofView?.PlayRoofCoreDestroyAnim();
    }

    protected override void PostAction_BeforeDestroy()
    {
        base.PostAction_BeforeDestroy();
        if (RoofView is not { } view) return;
        view.PlayWallDestroyAnim();
        if (view.FinalDestroyAudioName != "") World.Sounds.Play(view.FinalDestroyAudioName);
    }

    protected override void PostAction_AfterDestroy()
    {
        if (_leftBehind.Count > 0) Board.CreateCover2Element(_leftBehind, new(Self with { UID = 0 }, _enemyUID));
    }
}
