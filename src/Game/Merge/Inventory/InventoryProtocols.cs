namespace Fernwick;

/// An element goes from the board into the bag.
public sealed class Protocol_MergeSystem_InsertToElementInventory : AMergeProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.MergeSystem_InsertToElementInventory;

    public sealed class RequestParam : ARequestParam
    {
        public Coord coord = Common.INVALID_COORD;
    }

    public sealed class ResponseParam : AResponseParam
    {
        public uint elementUID;
        public bool isFullInventory, canNotStoreElement, canNotMoveElement;
    }
}

/// An element comes back from the bag.
public sealed class Protocol_MergeSystem_OutFromElementInventory : AMergeProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.MergeSystem_OutFromElementInventory;

    public sealed class RequestParam : ARequestParam
    {
        public int slotIndex = -1;
    }

    public sealed class ResponseParam : AResponseParam
    {
        public uint UID;
        public bool isFullBoard;
    }
}

/// The oldest reward that waits comes to the board.
public sealed class Protocol_MergeSystem_OutFromRewardElementInventory : AMergeProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.MergeSystem_OutFromRewardElementInventory;

    public sealed class ResponseParam : AResponseParam
    {
        public uint UID;
        public bool isFullBoard;
    }
}

/// One more place in the bag, for coins.
public sealed class Protocol_MergeSystem_AddElementInventorySlot : AMergeProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.MergeSystem_AddElementInventorySlot;

    public sealed class ResponseParam : AResponseParam
    {
        public int coinCost;
    }
}
