using Engine;

if (args is not [var file] || file.StartsWith('-'))
{
    Console.Error.WriteLine("PackPictures FILE: turns all pictures into the form in which they are drawn, and packs them into the file.");
    return args is ["--help"] ? 0 : 2;
}

var faults = PictureBundle.Pack(file);
foreach (var fault in faults) Console.Error.WriteLine(fault);
return faults.Count == 0 ? 0 : 1;
