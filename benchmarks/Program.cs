using Benchmarks;

// One row for each promise about speed and memory.
(string Name, Func<Measurement> Measure)[] benchmarks =
[
];

const string Row = "{0,-46} {1,12} {2,12} {3,9} {4,12}  {5}";
Console.WriteLine(Row, "", "measured", "baseline", "ratio", "budget", "");

var missed = 0;
foreach (var (name, measure) in benchmarks)
{
    if (args.Length > 0 && !args.Any(word => name.Contains(word, StringComparison.OrdinalIgnoreCase))) continue;
    var found = measure();
    Console.WriteLine(Row, name, found.Value, found.Baseline, found.Ratio, found.Budget, found.IsMet ? "met" : "MISSED");
    if (!found.IsMet) missed++;
}
return missed == 0 ? 0 : 1;
