namespace Fernwick;

public sealed partial class PlayerRecord
{
    public sealed partial class OtherRunsData
    {
        [Field(0)] public GrandCarnivalPlayData? carnival;
    }
}
