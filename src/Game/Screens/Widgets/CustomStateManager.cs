namespace Fernwick;

/// What the lobby shows at the moment, for those who don't know the lobby.
public sealed class CustomStateManager : Singleton<CustomStateManager>
{
    public static class ID
    {
        public const string MAIN_MODE = "LobbyMode.Main", MERGE_MODE = "LobbyMode.Merge", ALLSTARARENA_MODE = "LobbyMode.AllStarArena";
    }

    readonly List<string> _stateList = [];

    public void AddState(string stateID) => _stateList.Add(stateID);
    public bool Contains(string stateID) => _stateList.Contains(stateID);
    public bool Contains(string[] stateIDs) => Array.Exists(stateIDs, Contains);
    public void Clear() => _stateList.Clear();
}
