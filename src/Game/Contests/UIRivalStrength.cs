namespace Fernwick;

/// <summary>Title of a contest with the strength of its rivals, as in "Forest League II".</summary>
public sealed class UIRivalStrength : Component
{
    static readonly string[] _steps = ["", " II", " III", " IV"];

    readonly ContentsOpenType _contest = ContentsOpenType.ForestLeague;

    protected override void OnEnable()
    {
        if (Global.Player?.Contests is not { } contests) return;
        var (name, strength) = _contest switch
        {
            ContentsOpenType.PonyRace => ("pony_race.title", contests.ponyRaceData.company),
            ContentsOpenType.AllStarArena => ("all_star_arena.title", contests.allStarData.championStrength),
            _ => ("league.title", contests.forestLeagueData.company),
        };
        Node.Require<Text>().Value = StringDataManager.I.GetString(name) + _steps[Math.Clamp(strength, 0, RivalStrength.Strongest)];
    }
}
