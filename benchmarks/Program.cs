// One row for each promise about speed and memory; words choose the rows whose names contain one of them.
if (args is [StartRows.BareWindow]) return StartRows.ShowBareWindow();
foreach (var category in (ReadOnlySpan<string>)["Level", "Protocol", "Start", "System", "Window"]) Log.Silence(category);
var bench = new Bench(args);
TemplateRows.Run(bench);
DrawingRows.Run(bench);
RecordRows.Run(bench);
LevelRows.Run(bench);
PlayRows.Run(bench);
MergeRows.Run(bench);
FrameRows.Run(bench);
IdleRows.Run(bench);
StartRows.Run(bench);
ContestRows.Run(bench);
ServerRows.Run(bench);
return bench.Missed == 0 ? 0 : 1;
