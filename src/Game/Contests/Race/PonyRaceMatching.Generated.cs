namespace Fernwick;

/// <summary>Adds invented racers and moves them on.</summary>
public sealed partial class PonyRaceMatching
{
    /// <summary>Adds invented racers until there are enough for a race.</summary>
    static void FillPonyRaceUserData(List<Competitor> racers)
    {
        var names = DataManager.I.GetMultiPlayFakeUserDataList();
        var missing = Math.Min(Constants.ponyRaceParticipationMin - 1 - racers.Count, names.Count);
        for (var i = 1; i <= missing; i++) racers.Add(MakeFakeUser(names.PopRandom(), Player.Level, i));
    }

    protected override void PlayOn(List<Competitor> racers) => PonyRaceRivals.UpdatePonyRaceFakeUserData(Player.Record, racers);
}
