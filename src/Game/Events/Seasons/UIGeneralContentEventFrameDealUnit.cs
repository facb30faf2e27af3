namespace Fernwick;

/// A part of the picture: wrapped, with what it brings and what it costs, or open.
public sealed class UIGeneralContentEventFrameDealUnit : Component
{
    Node _wrap = null!, _check = null!, _edge = null!;
    Text _textPrice = null!;
    UIRewardRow _rewardRow = null!;
    ClipPlayer _animation = null!;

    GeneralContentEventFrameDealLogic _logic = null!;
    int _order;
    Action _purchaseCallback = null!;

    public void Set(GeneralContentEventFrameDealLogic logic, int order, Action purchaseCallback)
    {
        (_logic, _order, _purchaseCallback) = (logic, order, purchaseCallback);
        var isOpen = logic.HasFrame(order);
        (_wrap.Active, _check.Active) = (!isOpen, isOpen);
        _edge.Active = isOpen && logic.WrappedFrames.Any();
        if (isOpen || DataManager.I.GetContentEventFrameDealData(logic.EventData.frameDealID, order) is not { } frame) return;
        _textPrice.Key = "common.ui_free";
        _rewardRow.SetInfo(DataManager.I.GetRewardData(frame.rewardID));
    }

    void OnBtnPurchase() => ProtocolManager.I.Ask<AContentEventProtocol.ResponseParam>(ProtocolID.PurchaseContentEvent,
        new Protocol_ContentEventPurchase.RequestParam { contentsEventID = _logic.ID, startTimeTick = _logic.StartTicks, order = _order }, response => StartRoutine(ProcessBuyAnimation(response.rewardData!)));

    IEnumerator<Wait> ProcessBuyAnimation(GameRewardData reward)
    {
        using (TopDimmer.I.Hold($"ContentEventFrameDealUnit_{_order}"))
        {
            _animation.Play("buy");
            while (_animation.IsPlaying) yield return Wait.NextFrame;
            (_wrap.Active, _check.Active) = (false, true);
        }
        yield return UIReward.Show(StringDataManager.I.GetString(_logic.EventData.mainPopupTitleStrID), reward, _logic.EventData.rewardBoxType);
        _purchaseCallback();
    }
}
