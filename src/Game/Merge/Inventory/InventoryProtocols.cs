namespace Fernwick;

/// <summary>Puts an element from the board into the bag.</summary>
public sealed class Protocol_MergeSystem_InsertToElementInventory : AMergeProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.MergeSystem_InsertToElementInventory;

    public sealed class RequestParam : ARequestParam
    {
        public Coord coord = Coord.none;
    }

    /// <summary>Each flag is a reason why the element has stayed on the board.</summary>
    public sealed class ResponseParam : AResponseParam
    {
        public uint elementUID;
        public bool isFullInventory, canNotStoreElement, canNotMoveElement;
    }

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        var (mergeData, response) = (record!.mergeData, new ResponseParam { record = record });
        if (mergeData.GetMergeBaseElementData(((RequestParam)request).coord) is not { } element
            || DataManager.I.GetMergeElementData(element.ID) is not { } row)
        {
            response.errorCode = ProtocolErrorCode.Fail;
            return response;
        }
        response.elementUID = element.UID;
        response.canNotMoveElement = !row.canMove || mergeData.GetMergeCoverElementData(element.coord) is not null;
        response.canNotStoreElement = !response.canNotMoveElement && (!row.canStoreInventory || element.IsWaiting(now.Ticks));
        if (response.canNotMoveElement || response.canNotStoreElement) return response;
        response.isFullInventory = !mergeData.mergeElementInventoryData.AddMergeElementDataUIDList(element.UID);
        if (!response.isFullInventory) MergeRules.TakeOffBoard(mergeData, element);
        return response;
    }
}

/// <summary>Puts an element from the bag onto the board.</summary>
public sealed class Protocol_MergeSystem_OutFromElementInventory : AMergeProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.MergeSystem_OutFromElementInventory;

    public sealed class RequestParam : ARequestParam
    {
        public int slotIndex = -1;
    }

    public sealed class ResponseParam : AResponseParam
    {
        /// <summary>UID of the element that was taken out, or 0.</summary>
        public uint UID;
        public bool isFullBoard;
    }

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        var (mergeData, slot) = (record!.mergeData, ((RequestParam)request).slotIndex);
        var (bag, response) = (mergeData.mergeElementInventoryData, new ResponseParam { record = record });
        if (!bag.IsValidSlot(slot)) response.errorCode = ProtocolErrorCode.Fail;
        else if (bag.GetSlotData(slot) is not 0 and var UID)
        {
            if (mergeData.GetMergeBaseElementData(UID) is not { } element)
            {
                Log.Error("Merge", $"[Merge][OutFromElementInventory] inventoryElementData is null. slotIndex:{slot}, UID:{UID}");
                bag.ResetSlotData(UID);
                response.errorCode = ProtocolErrorCode.Fail;
            }
            else if (DataManager.I.GetMergeElementData(element.ID) is null)
            {
                Log.Error("Merge", $"[Merge][OutFromElementInventory] mergeElementTableData is null. slotIndex:{slot},elementID:{element.ID}");
                response.errorCode = ProtocolErrorCode.Fail;
            }
            else if (mergeData.mergeBoardData.FindEmptyCellData() is not { } cell) response.isFullBoard = true;
            else
            {
                response.UID = UID;
                bag.ResetSlotData(UID);
                MergeRules.PutOnBoard(mergeData, element, cell.coord);
            }
        }
        return response;
    }
}

/// <summary>Moves the first reward that waits beside the board onto the board.</summary>
public sealed class Protocol_MergeSystem_OutFromRewardElementInventory : AMergeProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.MergeSystem_OutFromRewardElementInventory;

    public sealed class RequestParam : ARequestParam;

    public sealed class ResponseParam : AResponseParam
    {
        public uint UID;
        public bool isFullBoard;
    }

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        var (mergeData, response) = (record!.mergeData, new ResponseParam { record = record });
        if (mergeData.mergeElementRewardInventoryData.GetFirstMergeElementRewardData() is not { } reward) response.errorCode = ProtocolErrorCode.Fail;
        else if (mergeData.mergeBoardData.FindEmptyCellData() is not { } cell) response.isFullBoard = true;
        else response.UID = MergeRules.TakeReward(mergeData, reward, cell.coord).UID;
        return response;
    }
}

/// <summary>For developers: adds a reward that waits beside the board.</summary>
public sealed class Protocol_MergeSystem_InsertToRewardElementInventory : AMergeProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.MergeSystem_InsertToRewardElementInventory;

    public sealed class RequestParam : ARequestParam
    {
        public int ID;
    }

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        var ID = ((RequestParam)request).ID;
        if (GameBuild.IsRelease() || DataManager.I.GetMergeElementData(ID)?.GetCoordOffsetList().Count != 1)
            return new ResponseParam_Empty { errorCode = ProtocolErrorCode.Fail };
        record!.mergeData.mergeElementRewardInventoryData.AddMergeElementRewardData(ID);
        return new ResponseParam_Empty { record = record };
    }
}

/// <summary>Adds a slot to the bag, for coins.</summary>
public sealed class Protocol_MergeSystem_AddElementInventorySlot : AMergeProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.MergeSystem_AddElementInventorySlot;

    public sealed class RequestParam : ARequestParam;

    public sealed class ResponseParam : AResponseParam
    {
        public int coinCost;
    }

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        var bag = record!.mergeData.mergeElementInventoryData;
        bag.CheckEnoughSlotList();
        var response = new ResponseParam { record = record, coinCost = GetPrice(bag) };
        if (bag.GetListCount() >= ConstDataManager.I.Data.mergeElementInventorySizeMax) response.errorCode = ProtocolErrorCode.Fail;
        else if (record.GetCoin() < response.coinCost) response.errorCode = ProtocolErrorCode.NotEnoughGold;
        else
        {
            record.ConsumeCoin(response.coinCost);
            bag.AddSlot();
        }
        return response;
    }

    /// <summary>Returns the price of the next slot. Each one costs more.</summary>
    public static int GetPrice(MergeElementInventoryData bag)
    {
        var (constants, costs) = (ConstDataManager.I.Data, ConstDataManager.I.Data.mergeElementInventoryExpandCoinCosts);
        return costs[Math.Clamp(bag.GetListCount() - constants.mergeElementInventorySizeDefault, 0, costs.Length - 1)];
    }
}
