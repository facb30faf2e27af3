using Engine;
using Fernwick;

if (args is not [var file] || file.StartsWith('-'))
{
    Console.Error.WriteLine("PackLevels FILE: checks all levels and packs them into the file.");
    return args is ["--help"] ? 0 : 2;
}

// Print faults in the format of compiler messages, so that editors can jump to the line.
var leftOut = new List<Fault>();
var faults = LevelBundle.Pack(file, leftOut);
foreach (var (place, message) in leftOut) Console.Error.WriteLine($"{Content.FileOf(place.File)}({place.Line}): warning LEVEL: Left out. {message}");
foreach (var (place, message) in faults) Console.Error.WriteLine($"{Content.FileOf(place.File)}({place.Line}): error LEVEL: {message}");
return faults.Count == 0 ? 0 : 1;
