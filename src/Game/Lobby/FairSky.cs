namespace Fernwick;

/// By the player's clock it is day over the fair, or dusk. It changes while nobody looks.
public sealed class FairSky : Component
{
    const int FirstHour = 7, LastHour = 17;

    /// What a picture of dusk has in its path, also that of a season, and what one of the day begins with.
    const string Dusk = "fair_dusk_", Day = "lobby/fair_day_";

    (Image Image, Picture Dusk)[] _parts = [];

    static bool IsDay(DateTime now) => now.Hour is >= FirstHour and <= LastHour;

    protected override void OnCreate() => _parts = [.. Node.FindAll<Image>(true).Select(static image => (image, image.Picture!))];

    protected override void OnEnable()
    {
        var isDay = IsDay(GameTimeManager.Now);
        foreach (var (image, dusk) in _parts) image.Picture = isDay ? Picture.Get(Day + dusk.Path[(dusk.Path.IndexOf(Dusk) + Dusk.Length)..]) : dusk;
    }
}
