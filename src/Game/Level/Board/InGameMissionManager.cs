namespace Fernwick;

/// <summary>Counts the elements that were destroyed and created in a level, for the player's missions.</summary>
public sealed partial class InGameMissionManager : Component
{
    readonly record struct MissionCallback(uint UID, MissionTypeData Type, Action<AElement> Callback);

    readonly Dictionary<int, int> _destroyedElements = [], _destroyedByPowerUp = [], _generatedPowerUps = [];
    readonly Dictionary<AlphabetID, int> _destroyedAlphabets = [];
    readonly List<MissionCallback> _missionCallbacks = [];
    uint _lastCallbackUID;

    /// <summary>True while an automatic player tries out moves, which must not count.</summary>
    bool _isAddLocked;

    public void LockAdd() => _isAddLocked = true;
    public void UnlockAdd() => _isAddLocked = false;

    public void Reset()
    {
        _destroyedElements.Clear();
        _destroyedByPowerUp.Clear();
        _generatedPowerUps.Clear();
        _destroyedAlphabets.Clear();
        UnlockAdd();
    }

    // ---- counting

    public void AddDestroyedElement(int elementID, AElement element) =>
        Add(_destroyedElements, elementID, MissionAchieveMethod.DestroyElement, element);
    public void AddDestroyedElementByPowerUp(int elementID, AElement element) =>
        Add(_destroyedByPowerUp, elementID, MissionAchieveMethod.DestroyElementByPowerUp, element);
    public void AddGeneratedPowerUp(int powerUpID, AElement powerUp) =>
        Add(_generatedPowerUps, powerUpID, MissionAchieveMethod.GeneratePowerUp, powerUp);

    public void AddDestroyedAlphabet(AlphabetID alphabetID)
    {
        if (!_isAddLocked) _destroyedAlphabets[alphabetID] = _destroyedAlphabets.GetValueOrDefault(alphabetID) + 1;
    }

    void Add(Dictionary<int, int> counts, int id, MissionAchieveMethod method, AElement element)
    {
        if (_isAddLocked) return;
        counts[id] = counts.GetValueOrDefault(id) + 1;
        foreach (var each in _missionCallbacks)
            if (each.Type.missionAchieveMethod == method && each.Type.elementIDs.Contains(element.ID)) each.Callback(element);
    }

    // ---- results, in the order in which each ID was first counted

    public void GetDestroyedElementInfo(out int[] IDs, out int[] counts) => Split(_destroyedElements, out IDs, out counts);
    public void GetDestroyedElementByPowerUpInfo(out int[] IDs, out int[] counts) => Split(_destroyedByPowerUp, out IDs, out counts);
    public void GetGeneratedPowerUpInfo(out int[] IDs, out int[] counts) => Split(_generatedPowerUps, out IDs, out counts);

    public void GetDestroyedAlphabetInfo(out string[] alphabets, out int[] counts) =>
        (alphabets, counts) = ([.. _destroyedAlphabets.Keys.Select(static letter => letter.ToString())], [.. _destroyedAlphabets.Values]);

    static void Split(Dictionary<int, int> all, out int[] IDs, out int[] counts) => (IDs, counts) = ([.. all.Keys], [.. all.Values]);

    public int GetElementMissionCount(MissionTypeData type)
    {
        var counts = type.missionAchieveMethod switch
        {
            MissionAchieveMethod.DestroyElement => _destroyedElements,
            MissionAchieveMethod.DestroyElementByPowerUp => _destroyedByPowerUp,
            MissionAchieveMethod.GeneratePowerUp => _generatedPowerUps,
            _ => null,
        };
        return counts is null ? 0 : type.elementIDs.Sum(id => counts.GetValueOrDefault(id));
    }

    // ---- snapshots

    public SS_Missions GetSnapshot()
    {
        var snapshot = new SS_Missions();
        GetDestroyedElementInfo(out snapshot.destroyedIDs, out snapshot.destroyedCounts);
        GetDestroyedElementByPowerUpInfo(out snapshot.byPowerUpIDs, out snapshot.byPowerUpCounts);
        GetGeneratedPowerUpInfo(out snapshot.powerUpIDs, out snapshot.powerUpCounts);
        (snapshot.letters, snapshot.letterCounts) = ([.. _destroyedAlphabets.Keys], [.. _destroyedAlphabets.Values]);
        return snapshot;
    }

    public void SetInfo(SS_Missions snapshot)
    {
        Reset();
        Fill(_destroyedElements, snapshot.destroyedIDs, snapshot.destroyedCounts);
        Fill(_destroyedByPowerUp, snapshot.byPowerUpIDs, snapshot.byPowerUpCounts);
        Fill(_generatedPowerUps, snapshot.powerUpIDs, snapshot.powerUpCounts);
        Fill(_destroyedAlphabets, snapshot.letters, snapshot.letterCounts);
    }

    static void Fill<T>(Dictionary<T, int> all, T[] IDs, int[] counts) where T : notnull
    {
        foreach (var (id, count) in IDs.Zip(counts)) all[id] = count;
    }

    // ---- callbacks

    /// <summary>Registers a callback. Returns the number by which `RemoveMissionCallback` removes it.</summary>
    public uint AddMissionCallback(MissionTypeData type, Action<AElement> callback)
    {
        _missionCallbacks.Add(new(++_lastCallbackUID, type, callback));
        return _lastCallbackUID;
    }

    public bool RemoveMissionCallback(uint uid) => _missionCallbacks.RemoveAll(each => each.UID == uid) > 0;
    public void ResetMissionCallback() => _missionCallbacks.Clear();
}

public sealed class SS_Missions
{
    public int[] destroyedIDs = [], destroyedCounts = [], byPowerUpIDs = [], byPowerUpCounts = [], powerUpIDs = [], powerUpCounts = [];
    public AlphabetID[] letters = [];
    public int[] letterCounts = [];
}
