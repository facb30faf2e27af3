namespace Fernwick;

/// <summary>A row of a data table. All worlds share it: never change it after `Cook`.</summary>
public abstract class AData
{
    public abstract DataID GetID();

    /// <summary>Called once, when all tables are read, to derive values from other tables.</summary>
    public virtual void Cook(DataManager dataManager, StringDataManager stringDataManager, ConstDataManager constDataManager) { }

    /// <summary>Returns one line for each rule that this row breaks, besides the annotations of its columns.
    /// Called by the test of all tables.</summary>
    public virtual string CustomValidation(DataManager dataManager) => "";
}

public abstract class ASingleIDData_Int : AData
{
    public int ID;

    public override DataID GetID() => ID;
}

public abstract class ASingleIDData_Int_WithName : ASingleIDData_Int
{
    [StringDataID] public string nameID = "";

    public string Name => StringDataManager.I.GetString(nameID);
}

public abstract class ASingleIDData_String : AData
{
    public string ID = "";

    public override DataID GetID() => ID;
}

public abstract class ADoubleIDData_Int_Int : AData
{
    public int ID1;
    public int ID2;

    public override DataID GetID() => MakeID(ID1, ID2);
    public static DoubleID MakeID(int id1, int id2) => new(id1, id2);
}
