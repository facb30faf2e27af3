using System.Globalization;
using Render;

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
        Draws a template as the game would show it: Render TEMPLATE OUT.png [options]
        or the merge board of an episode: Render --merge 1 OUT.png [open] [3,1] [1600x900]
          open               without its lids
          3,1                what a tap on this cell sets off
        or a tap on a board:                        Render --board "R R . / G (B) B" OUT.png [options]
        or the game at a level:                     Render --visit 30 OUT.png [play] [1.5]
          play               touches the thing of that name; a number waits so many seconds
          =Clover            types; win3 wins three levels and comes back to the fair; +24 sets the clock a day ahead;
          @Clover            gives the player a name; esc, return and f12 press these keys (f12: the console of developers)
          quiet              answers all that shows itself to those who come to the fair
          quick              from then on, nothing waits for what a touch opens
          3,1                touches this cell of a level's board, or of the merge board
          won, lost          ends the level that is played
          again              closes the game, and opens it once more
          spent              offers to go on, as after its last move
          lessons            as somebody who has yet to learn them
          AllStarArena       leaves the other contents away that show themselves in the fair
          before.png         draws what is seen by then, too
          1920x1080          gives the window this size from then on
          AutoUI             opens a popup that no button leads to
        or levels beside their neighbours:          Render --levels 121-140 OUT.png
          frog               instead: all that have this element
          --size 1080x1920   pixels of the screen; what is no UI fills it
          --time 0.5         seconds that pass before
          --strip 8          so many pictures side by side, from the start to that time
          --set name=value   what a node that inserts the template could say, or "label.text=Hello" for a node in it
          --theme 5          as the fair looks in a season
          --covers ". / ."   what lies over the board
          --booster 1        used instead of the tap
          --skill 1          fired after the tap
          --won 5            the level is won with it, so many moves before its end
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
