using System.Globalization;
using Render;

Log.Least = LogLevel.Warning;
if (args is ["--levels", var levels, var sheet])
{
    File.WriteAllBytes(sheet, Sheet.Draw(levels, new(320, 380)));
    return 0;
}
if (args is ["--visit", var reached, var picture, .. var steps] && int.TryParse(reached, out var level))
{
    File.WriteAllBytes(picture, new Visit(level).Draw(new(1080, 1920), steps));
    return 0;
}
var isBoard = args is ["--board", ..];
if (args is ["--merge", var episode, var target, .. var more] && int.TryParse(episode, out var episodeID))
{
    var (tap, screen) = (Array.Find(more, static word => word.Contains(','))?.Split(','),
        (Array.Find(more, static word => word.Contains('x')) ?? "1080x1920").Split('x'));
    var lawn = new Lawn(episodeID) { IsOpen = more.Contains("open"), Tap = tap is null ? null : new(int.Parse(tap[0]), int.Parse(tap[1])) };
    File.WriteAllBytes(target, tap is null ? lawn.Draw(new(int.Parse(screen[0]), int.Parse(screen[1])), 0, 1) : lawn.Draw(new(540, 960), 0.8f, 16));
    return 0;
}
if (args.Length < (isBoard ? 3 : 2) || args[0].StartsWith('-') && !isBoard)
{
    var isAsked = args is ["--help"];
    (isAsked ? Console.Out : Console.Error).WriteLine("""
        Draws a template as the game shows it:      Render TEMPLATE OUT.png [options]
        or the merge board of an island:            Render --merge 1 OUT.png [open] [3,1] [1600x900]
          open               without its covers
          3,1                and what happens after a tap on this cell
        or a tap on a board:                        Render --board "R R . / G (B) B" OUT.png [options]
        or the game at a level:                     Render --visit 30 OUT.png [STEP...], such as: play 1.5
          play               touches the node with this name
          1.5                waits for this many seconds
          3,1                touches this cell of a level's board, or of the merge board
          =Clover            types this text
          @Clover            gives the player this name
          esc, return, f12   presses this key (f12: the console of developers)
          won, lost          ends the level that is played
          spent              uses up all moves, so that the game offers more
          win3               wins three levels, and comes back to the fair
          +24                sets the clock ahead by 24 hours
          again              closes the game and opens it again
          quiet              answers everything that opens by itself at the fair
          quick              doesn't wait after touches from now on
          lessons            begins as a player who has yet to learn the game
          AllStarArena       closes all other contents that open something at the fair by themselves
          AutoUI             opens this popup, even if no button leads to it
          1920x1080          gives the window this size
          before.png         also draws what is visible at this step
        or levels side by side:                     Render --levels 121-140 OUT.png
          frog               in place of numbers: all levels with this element
          --size 1080x1920   pixels of the picture
          --time 0.5         seconds that pass before the picture
          --strip 8          draws 8 pictures side by side, from the start to that time
          --set name=value   sets a field as a node does that inserts the template; "label.value=Hello" sets one of a node in it
          --theme 5          draws the template in the theme of a season
          --covers ". / ."   covers on the board
          --booster 1        uses this booster instead of the tap
          --skill 1          uses this skill after the tap
          --won 5            wins the level with the tap, with 5 moves left
        """);
    return isAsked ? 0 : 2;
}

var (size, time, pictures) = (isBoard ? new Vector2(260, 260) : new(1080, 1920), isBoard ? 1 : 0f, isBoard ? 12 : 1);
var (stage, move) = (new Stage(args[0]), new Move(args[1]));
var file = args[isBoard ? 2 : 1];
for (var i = isBoard ? 3 : 2; i + 1 < args.Length; i += 2)
{
    var value = args[i + 1];
    switch (args[i])
    {
        case "--size": size = new(float.Parse(value.Split('x')[0]), float.Parse(value.Split('x')[1])); break;
        case "--time": time = float.Parse(value, CultureInfo.InvariantCulture); break;
        case "--strip": pictures = int.Parse(value); break;
        case "--set": stage.Set(value[..value.IndexOf('=')], value[(value.IndexOf('=') + 1)..]); break;
        case "--theme": stage.Theme = int.Parse(value); break;
        case "--covers": move.Covers = value; break;
        case "--booster": move.Booster = int.Parse(value); break;
        case "--skill": move.Skill = int.Parse(value); break;
        case "--won": move.MovesLeft = int.Parse(value); break;
        default:
            Console.Error.WriteLine($"'{args[i]}' is not understood.");
            return 2;
    }
}
File.WriteAllBytes(file, isBoard ? move.Draw(size, time, pictures) : stage.Draw(size, time, pictures));
return 0;
