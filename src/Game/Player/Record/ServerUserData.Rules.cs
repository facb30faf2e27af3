namespace Fernwick;

public sealed partial class ServerUserData
{
    /// How far a clock may go back before we call it a trick.
    static readonly TimeSpan tolerance = TimeSpan.FromSeconds(59);

    /// Whether the clock now shows less than the record has seen already.
    public bool IsAbusingState() => IsSetBack(lastFureTimeTick);

    /// For a record that has seen this time.
    internal static bool IsSetBack(long seen) => IsSetBack(seen, GameTimeManager.UtcNow.Ticks);
    internal static bool IsSetBack(long seen, long now) => seen > now && seen - now > tolerance.Ticks;

    /// Who the player is for a provider; empty for one without a sign-in.
    public string GetLoggedInID(SignInMethod method)
    {
        var name = method.ToString();
        return signInUserIDList.Find(id => id.StartsWith(name, StringComparison.Ordinal))?.Replace($"{name}_", "") ?? "";
    }

    public bool IsOverAllLevel(bool releaseLevel) => MainAssetCommon.IsOverAllLevel(levelGroupID, level, releaseLevel);

    public uint GenerateNextMissionUID() => nextMissionUID++;
    public void AddStar(int count) => star += count;
}
