using Fernwick;

namespace Balance;

/// What has been played so far. It is kept after each step, so that the next start goes on from there.
sealed class WeekNotes
{
    public sealed class LevelNote
    {
        public string name = "";
        public float tries, stuck;
    }

    /// What went wrong, and where each time.
    public sealed class ErrorNote
    {
        public string message = "";
        public List<string> places = [];
    }

    public long beginTicks = DateTime.UtcNow.Date.Ticks;
    public int startLevel, days;
    public bool isMergeBoardPlayed;

    /// Days until each island was built.
    public List<float> islandDays = [];
    public List<LevelNote> levels = [];
    public List<ErrorNote> errors = [];

    /// The names of what has opened or was touched.
    public List<string> popups = [], signs = [];

    /// Contents that were not open yet on the last day.
    public List<string> closed = [];

    /// Those of another start level are no use.
    public static WeekNotes Read(string file, int startLevel) =>
        File.Exists(file) && Json.JsonToObject<WeekNotes>(File.ReadAllText(file)) is { } notes && notes.startLevel == startLevel
            ? notes : new() { startLevel = startLevel };

    public void Write(string file)
    {
        File.WriteAllText(file + ".new", Json.ObjectToJson(this));
        File.Move(file + ".new", file, true);
    }

    public void AddError(string place, string message)
    {
        if (errors.Find(error => error.message == message) is not { } error) errors.Add(error = new() { message = message });
        error.places.Add(place);
    }
}
