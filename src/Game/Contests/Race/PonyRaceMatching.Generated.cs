namespace Fernwick;

/// Racers who are no players.
public sealed partial class PonyRaceMatching
{
    /// Up to the least number of a race.
    static void FillPonyRaceUserData(List<Competitor> racers)
    {
        var names = DataManager.I.GetMultiPlayFakeUserDataList();
        var missing = Math.Min(Constants.ponyRaceParticipationMin - 1 - racers.Count, names.Count);
        for (var i = 1; i <= missing; i++) racers.Add(MakeFakeUser(names.PopRandom(), Player.Level, i));
    }

    protected override void PlayOn(List<Competitor> racers) => RaceRivals.UpdatePonyRaceFakeUserData(Player.Record, racers);
}
