namespace Fernwick;

/// <summary>Shows the fair by day or at dusk, by the player's clock.
/// The pictures change only when the fair is opened, never before the player's eyes.</summary>
public sealed class FairSky : Component
{
    const int FirstHour = 7, LastHour = 17;

    /// <summary>`Dusk`: part of the path of every picture of dusk, also in a season.
    /// `Day`: beginning of the path of the picture that replaces it by day.</summary>
    const string Dusk = "fair_dusk_", Day = "lobby/fair_day_";

    (Image Image, Picture Dusk)[] _parts = [];

    public static bool IsDay(DateTime now) => now.Hour is >= FirstHour and <= LastHour;

    protected override void OnCreate() => _parts = [.. Node.FindAll<Image>(true).Select(static image => (image, image.Picture!))];

    protected override void OnEnable()
    {
        var isDay = IsDay(GameTimeManager.Now);
        foreach (var (image, dusk) in _parts) image.Picture = isDay ? Picture.Get(Day + dusk.Path[(dusk.Path.IndexOf(Dusk) + Dusk.Length)..]) : dusk;
    }
}
