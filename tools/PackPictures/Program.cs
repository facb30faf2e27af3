using Engine;

// PackPictures FILE: turns all pictures into the form in which they are drawn, and packs them into the file.
var faults = PictureBundle.Pack(args[0]);
foreach (var fault in faults) Console.Error.WriteLine(fault);
return faults.Count == 0 ? 0 : 1;
