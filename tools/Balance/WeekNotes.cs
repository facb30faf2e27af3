using Fernwick;

namespace Balance;

/// <summary>Notes of everything that was played so far. Saved after each step, so that an interrupted program can go on.</summary>
sealed class WeekNotes
{
    public sealed class LevelNote
    {
        public string name = "";
        public float tries, stuck;
    }

    /// <summary>An error, and the names of the steps that raised it.</summary>
    public sealed class ErrorNote
    {
        public string message = "";
        public List<string> places = [];
    }

    public long beginTicks = DateTime.UtcNow.Date.Ticks;
    public int startLevel, days;
    public bool isMergeBoardPlayed;

    /// <summary>Days until each island was built.</summary>
    public List<float> islandDays = [];
    public List<LevelNote> levels = [];
    public List<ErrorNote> errors = [];

    /// <summary>Names of the popups that have opened, and of the icons that were touched.</summary>
    public List<string> popups = [], signs = [];

    /// <summary>Contents that were still closed on the last day.</summary>
    public List<string> closed = [];

    /// <summary>Returns the saved notes, or new ones if the saved notes are for another start level.</summary>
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
