namespace Fernwick;

public abstract class AMergeProtocol : AProtocol
{
    protected static MergeManagerForFakeServer Host => Global.MergeManagerForFakeServer;
    protected static MergeSystemCommonLogic Rules => Host.MergeSystemCommonLogic;
}

/// An element was tapped.
public sealed class Protocol_MergeSystem_TouchBoard : AMergeProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.MergeSystem_TouchBoard;

    public sealed class RequestParam : ARequestParam
    {
        public Coord coord;

        /// Where the hint says that it should go.
        public Coord mergeTargetCoord = Common.INVALID_COORD;
    }

    public sealed class ResponseParam : AResponseParam
    {
        public bool hasCoverElement;
        public List<AAction> actionList = [];
    }
}

/// An element was dragged from one cell to another.
public sealed class Protocol_MergeSystem_DragBoard : AMergeProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.MergeSystem_DragBoard;

    public sealed class RequestParam : ARequestParam
    {
        public Coord touchCoord = Common.INVALID_COORD, releaseCoord = Common.INVALID_COORD;
    }

    public sealed class ResponseParam : AResponseParam
    {
        public List<AAction> actionList = [];
        public bool canNotMove;
    }
}

/// A spawner brings its next element.
public sealed class Protocol_MergeSystem_TouchSpawner : AMergeProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.MergeSystem_TouchSpawner;

    public sealed class RequestParam : ARequestParam
    {
        public int spawnerSlotIndex = -1;
    }

    public sealed class ResponseParam : AResponseParam
    {
        public Coord coord = Common.INVALID_COORD;
        public int elementID;
        public uint elementUID;
    }
}

/// The player throws something away, sells or exchanges it, or pays for an end of waiting.
public sealed class Protocol_MergeSystem_DisposeElement : AMergeProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.MergeSystem_DisposeElement;

    public sealed class RequestParam : ARequestParam
    {
        /// 0: a spawner is meant.
        public uint elementUID;
        public int spawnerSlotIndex;
        public MergeElementDisposeType disposeType;
    }

    public sealed class ResponseParam : AResponseParam
    {
        public List<AAction>? actionList;
        public int needCoin;
    }
}

/// Energy for coins. Each purchase of a day costs more.
public sealed class Protocol_MergeSystem_PurchaseEnergy : AMergeProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.MergeSystem_PurchaseEnergy;

    public sealed class ResponseParam : AResponseParam
    {
        public int addedEnergy, coinCost;
    }
}
