namespace Fernwick;

/// <summary>Slots for elements that the player has put aside: the UID of each, or 0.</summary>
public sealed class MergeElementInventoryData
{
    [Field(1)] public List<uint> mergeElementDataUIDList = [];

    public uint GetSlotData(int slot) => mergeElementDataUIDList[slot];
    public int GetListCount() => mergeElementDataUIDList.Count;
    public int GetFilledSlotCount() => mergeElementDataUIDList.Count(static UID => UID != 0);
    public bool IsValidSlot(int slotIndex) => slotIndex >= 0 && slotIndex < mergeElementDataUIDList.Count;
    public bool IsFullList() => !mergeElementDataUIDList.Contains(0);
    public bool ContainsMergeElementDataUID(uint UID) => mergeElementDataUIDList.Contains(UID);

    /// <summary>Puts the element into the first empty slot. Returns false if there is none.</summary>
    public bool AddMergeElementDataUIDList(uint UID) => Replace(0, UID);
    public bool ResetSlotData(uint UID) => Replace(UID, 0);

    bool Replace(uint before, uint after)
    {
        var slot = mergeElementDataUIDList.IndexOf(before);
        if (slot >= 0) mergeElementDataUIDList[slot] = after;
        return slot >= 0;
    }

    public void AddSlot() => mergeElementDataUIDList.Add(0);

    /// <summary>Adds slots until there are as many as a new player has.</summary>
    public void CheckEnoughSlotList()
    {
        while (mergeElementDataUIDList.Count < ConstDataManager.I.Data.mergeElementInventorySizeDefault) AddSlot();
    }
}
