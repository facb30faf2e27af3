namespace Fernwick;

public sealed partial class UILobbyStar
{
    static partial void Add(int held)
    {
        if (!GameBuild.IsRelease())
            ProtocolManager.I.Ask<AResponseParam>(ProtocolID.Cheat, new Protocol_Cheat.RequestParam { cheat = $"setStar {held + 1000}" });
    }
}
