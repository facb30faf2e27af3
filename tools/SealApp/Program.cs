// Signs an app for macOS. The signature proves that nothing was changed since, but doesn't name the maker.
using System.Security.Cryptography;
using System.Text;
using System.Xml.Linq;

const string Libraries = "MacOS/";

if (args is not [var app] || app.StartsWith('-'))
{
    Console.Error.WriteLine("SealApp \"dir/Fernwick Fair.app\": seals an app for macOS, which counts as damaged otherwise once it was downloaded.");
    return args is ["--help"] ? 0 : 2;
}

var contents = Path.Combine(app, "Contents");
var information = Path.Combine(contents, "Info.plist");
var keys = XDocument.Load(information).Root!.Element("dict")!.Elements().ToList();
var program = Path.Combine(contents, "MacOS", ValueOf("CFBundleExecutable"));

var seal = Path.Combine(contents, "_CodeSignature", "CodeResources");
Directory.CreateDirectory(Path.GetDirectoryName(seal)!);
File.Delete(seal);
File.WriteAllText(seal, Resources());
Signature.Sign(program, ValueOf("CFBundleIdentifier"), SHA256.HashData(File.ReadAllBytes(information)), SHA256.HashData(File.ReadAllBytes(seal)));
return 0;

string ValueOf(string name) => keys.SkipWhile(key => key.Value != name).ElementAt(1).Value;

// Returns the list of the app's files with their hashes. The list has an older and a newer part: macOS still reads the older one for files in
// Resources.
string Resources()
{
    var (older, newer) = (new StringBuilder(), new StringBuilder());
    var names = Directory.GetFiles(contents, "*", SearchOption.AllDirectories).Where(file => file != program && file != information)
        .Select(file => Path.GetRelativePath(contents, file).Replace('\\', '/')).Order(StringComparer.Ordinal);
    foreach (var name in names)
    {
        var (file, key) = (Path.Combine(contents, name), new XElement("key", name));
        if (name.StartsWith(Libraries))
        {
            if (!Signature.IsSigned(file)) Signature.Sign(file, Path.GetFileNameWithoutExtension(file));
            var hashes = Signature.HashesOf(file);
            newer.Append($"{key}<dict><key>cdhash</key><data>{Convert.ToBase64String(hashes[0])}</data><key>requirement</key><string>");
            newer.AppendJoin(" or ", hashes.Select(static hash => $"cdhash H\"{Convert.ToHexStringLower(hash)}\"")).Append("</string></dict>\n");
            continue;
        }
        var data = File.ReadAllBytes(file);
        newer.Append($"{key}<dict><key>hash2</key><data>{Convert.ToBase64String(SHA256.HashData(data))}</data></dict>\n");
        older.Append($"{key}<data>{Convert.ToBase64String(SHA1.HashData(data))}</data>\n");
    }
    return $$"""
        <?xml version="1.0" encoding="UTF-8"?>
        <!DOCTYPE plist PUBLIC "-//Apple//DTD PLIST 1.0//EN" "http://www.apple.com/DTDs/PropertyList-1.0.dtd">
        <plist version="1.0">
        <dict>
        <key>files</key><dict>
        {{older}}</dict>
        <key>files2</key><dict>
        {{newer}}</dict>
        <key>rules</key><dict>
        <key>^Resources/</key><true/>
        <key>^version.plist$</key><true/>
        </dict>
        <key>rules2</key><dict>
        <key>^(.*/)?\.DS_Store$</key><dict><key>omit</key><true/><key>weight</key><real>2000</real></dict>
        <key>^(Frameworks|SharedFrameworks|PlugIns|Plug-ins|XPCServices|Helpers|MacOS|Library/(Automator|Spotlight|LoginItems))/</key>
        <dict><key>nested</key><true/><key>weight</key><real>10</real></dict>
        <key>^.*</key><true/>
        <key>^Info\.plist$</key><dict><key>omit</key><true/><key>weight</key><real>20</real></dict>
        <key>^PkgInfo$</key><dict><key>omit</key><true/><key>weight</key><real>20</real></dict>
        <key>^Resources/</key><dict><key>weight</key><real>20</real></dict>
        </dict>
        </dict>
        </plist>

        """;
}
