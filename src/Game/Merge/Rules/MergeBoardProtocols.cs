namespace Fernwick;

/// <summary>Base of the merge board's protocols. They run at once and block no touches, because moves follow each other fast.</summary>
public abstract class AMergeProtocol : AProtocol
{
    protected override bool EnableDimmer => false;
    protected AMergeProtocol() => Instantly = true;

    protected static MergeHost Host => Global.MergeHost;
    protected static MergeRules Rules => Host.MergeRules;
}

/// <summary>Carries out a tap on an element.</summary>
public sealed class Protocol_MergeSystem_TouchBoard : AMergeProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.MergeSystem_TouchBoard;

    public sealed class RequestParam : ARequestParam
    {
        public Coord coord;

        /// <summary>Cell of the element to merge with, or `Coord.none` to let the rules choose it.</summary>
        public Coord mergeTargetCoord = Coord.none;
    }

    public sealed class ResponseParam : AResponseParam
    {
        public bool hasCoverElement;
        public List<AAction> actionList = [];
    }

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        var (own, response) = ((RequestParam)request, new ResponseParam { record = record });
        response.actionList = Rules.DoActions_Touch(record!, own.coord, own.mergeTargetCoord, out response.errorCode, out response.hasCoverElement);
        return response;
    }
}

/// <summary>Carries out a drag of an element from one cell to another.</summary>
public sealed class Protocol_MergeSystem_DragBoard : AMergeProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.MergeSystem_DragBoard;

    public sealed class RequestParam : ARequestParam
    {
        public Coord touchCoord = Coord.none, releaseCoord = Coord.none;
    }

    public sealed class ResponseParam : AResponseParam
    {
        public List<AAction> actionList = [];
        public bool canNotMove;
    }

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        var (own, response) = ((RequestParam)request, new ResponseParam { record = record });
        response.actionList = Rules.DoActions_Drag(record!, own.touchCoord, own.releaseCoord, out response.canNotMove);
        return response;
    }
}

/// <summary>Makes the next element of a spawner.</summary>
public sealed class Protocol_MergeSystem_TouchSpawner : AMergeProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.MergeSystem_TouchSpawner;

    public sealed class RequestParam : ARequestParam
    {
        public int spawnerSlotIndex = -1;
    }

    public sealed class ResponseParam : AResponseParam
    {
        public Coord coord = Coord.none;
        public int elementID;
        public uint elementUID;
    }

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        var errorCode = Rules.Spawn(record!, ((RequestParam)request).spawnerSlotIndex, now, out var spawned);
        var response = new ResponseParam { record = record, errorCode = errorCode };
        if (spawned is not null) (response.coord, response.elementID, response.elementUID) = (spawned.coord, spawned.ID, spawned.UID);
        return response;
    }
}

/// <summary>Discards, sells or exchanges an element, or ends a waiting time for coins.</summary>
public sealed class Protocol_MergeSystem_DisposeElement : AMergeProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.MergeSystem_DisposeElement;
    protected override string ItemName(ARequestParam request) => ((RequestParam)request).disposeType == MergeElementDisposeType.SkipCooltime
        ? $"{VirtualItemName.CoolTimeRefresh}" : base.ItemName(request);

    public sealed class RequestParam : ARequestParam
    {
        /// <summary>UID of the element, or 0 for a spawner.</summary>
        public uint elementUID;
        public int spawnerSlotIndex;
        public MergeElementDisposeType disposeType;
    }

    public sealed class ResponseParam : AResponseParam
    {
        public List<AAction> actionList = [];
        public int needCoin;
    }

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        var (own, response) = ((RequestParam)request, new ResponseParam { record = record });
        response.actionList = own.elementUID == 0 && own.disposeType == MergeElementDisposeType.SkipCooltime
            ? MergeRules.DoActions_SkipSpawnerCooltime(record!, own.spawnerSlotIndex, out response.errorCode, out response.needCoin)
            : Rules.DoActions_Dispose(record!, own.elementUID, own.disposeType, out response.errorCode, out response.needCoin);
        return response;
    }
}

/// <summary>For developers: puts an element into a cell, or empties the cell. Works only for elements that cover a single cell.</summary>
public sealed class Protocol_MergeSystem_SetElementOnBoard : AMergeProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.MergeSystem_SetElementOnBoard;

    public sealed class RequestParam : ARequestParam
    {
        /// <summary>ID of the new element; 0 empties the cell.</summary>
        public int elementID;
        public Coord coord;
    }

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        var (own, mergeData) = ((RequestParam)request, record!.mergeData);
        var before = mergeData.GetMergeBaseElementData(own.coord);
        if (GameBuild.IsRelease() || mergeData.mergeBoardData.GetCellData(own.coord) is null || !IsSmall(own.elementID) || !IsSmall(before?.ID ?? 0))
            return new ResponseParam_Empty { errorCode = ProtocolErrorCode.Fail };
        MergeRules.SetElementOnBoard(mergeData, own.elementID, own.coord);
        return new ResponseParam_Empty { record = record };
    }

    static bool IsSmall(int elementID) => elementID == 0 || DataManager.I.GetMergeElementData(elementID)?.GetCoordOffsetList().Count == 1;
}

/// <summary>Sells energy for coins. Each purchase costs more than the one before on the same day.</summary>
public sealed class Protocol_MergeSystem_PurchaseEnergy : AMergeProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.MergeSystem_PurchaseEnergy;
    protected override string ItemName(ARequestParam request) => $"{VirtualItemName.Energy}";

    public sealed class RequestParam : ARequestParam;

    public sealed class ResponseParam : AResponseParam
    {
        public int addedEnergy, coinCost;

        /// <summary>Everything in the purchase except its energy.</summary>
        public GameRewardData? others;
    }

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        var cost = MergeRules.GetEnergyPurchaseCoinCost(record!.purchaseCountOfEnergy, record.lastPurchasedEnergyTicks, now,
            out var countOfDay);
        var response = new ResponseParam { record = record, coinCost = cost };
        if (record.GetCoin() < cost) response.errorCode = ProtocolErrorCode.NotEnoughGold;
        else if (DataManager.I.GetRewardData(ConstDataManager.I.Data.mergeEnergyShopRewardID) is not { } bundle)
            response.errorCode = ProtocolErrorCode.NotFoundRewardData;
        else
        {
            // `ApplyRewardData` can turn the energy of a reward into coins. Bought energy stays energy.
            record.AddEnergy_Rewarded(response.addedEnergy = bundle.energy);
            (response.others = bundle.Clone()).energy = 0;
            record.ApplyRewardData(response.others, false);
            (record.purchaseCountOfEnergy, record.lastPurchasedEnergyTicks) = (countOfDay + 1, now.Ticks);
            if (cost > 0) record.ConsumeCoin(cost);
            MergeRules.WakeSpawners(record.mergeData);
        }
        return response;
    }
}
